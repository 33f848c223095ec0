/*
 * Keeps one page number for a page view and its tabs. A swipe arrives through onPage and a tab
 * through select; both end in turned, which stores the number before calling pageChanged, so an
 * override can already read currentPage. Without the panel, only the number changes.
 */
#include "core/widgets/WelfarePages.h"

#include "engine/base/Log.h"

using namespace engine;

WelfarePages::WelfarePages(std::string name, std::string_view layout) : Screen(std::move(name)) {
    load(layout);
    Widget* panel = widget("Panel_Welfare");
    if (!panel) return;
    auto pages = PageView::create(panel->size());
    pages->setTouchEnabled(true);
    pages->onPage(this, [this](PageView*, int page) { turned(page); });
    pages_ = pages;
    panel->addChild(pages);
}

void WelfarePages::addPage(Ref<Node> page) {
    if (pages_) pages_->addChild(std::move(page));
}

void WelfarePages::selectPageItem(Widget* tab) {
    LOG_DEBUG("%s::selectPageItem", name().c_str());
    select(tab->tag() - firstTab);
}

void WelfarePages::select(int page) {
    turned(page);
    if (pages_) pages_->scrollToPage(page);
}

void WelfarePages::turned(int page) {
    page_ = page;
    pageChanged();
}
