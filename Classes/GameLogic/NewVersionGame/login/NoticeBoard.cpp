#include "login/NoticeBoard.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/TextRows.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "login/WebPlatform.h"

using namespace engine;

namespace {

enum LineKind { title = 1, body = 2, indented = 3 };
constexpr float titleHeight = 35, bodyHeight = 25, fontSize = 20;
constexpr float beforeLine = 10, afterLine = 10;
constexpr float boardWidth = 580, indent = 40;

using NoticeRows = std::vector<GAMEPLACARD_DATA>;
struct Notice {
    NoticeRows::const_iterator begin, end;
    float height;
};

// What is too long for the board goes on in further lines.
TextStyle styleOf(const GAMEPLACARD_DATA& row) {
    return {.size = fontSize,
            .color = inkColor,
            .width = boardWidth - (row.data3 == indented ? indent : 0),
            .lineHeight = bodyHeight};
}

float heightOf(const GAMEPLACARD_DATA& row) {
    if (row.data3 == title) return titleHeight;
    if (row.data3 != body && row.data3 != indented) return 0;
    return std::max(bodyHeight, measure(row.data4, styleOf(row)).height);
}

std::vector<Notice> split(const NoticeRows& rows) {
    std::vector<Notice> notices;
    for (auto row = rows.begin(); row != rows.end(); ++row) {
        if (notices.empty() || notices.back().begin->data2 != row->data2) {
            notices.push_back({row, row, bodyHeight + beforeLine + afterLine});
        }
        notices.back().end = row + 1;
        notices.back().height += heightOf(*row);
    }
    return notices;
}

void addLine(Widget* box, const GAMEPLACARD_DATA& row, float top) {
    auto line = Label::create(row.data4);
    line->setStyle(styleOf(row));
    line->setAnchor({0, 1});
    line->setPosition(row.data3 == indented ? indent : 0, top);
    box->addChild(line);
}

void fill(Widget* box, const Notice& notice) {
    float top = notice.height;
    auto row = notice.begin;
    if (row->data3 == title) {
        setText(box, "Label_Title", row->data4);
        if (Widget* label = widget(box, "Label_Title")) {
            label->setPosition(label->position().x, top - titleHeight / 2);
        }
        top -= titleHeight;
        ++row;
    }
    for (; row != notice.end; ++row) {
        if (row->data3 != body && row->data3 != indented) continue;
        addLine(box, *row, top - bodyHeight);
        top -= heightOf(*row);
    }
    if (Widget* line = widget(box, "ImageView_Line")) {
        line->setAnchor({0.5f, 1});
        line->setPosition(line->position().x, top - bodyHeight - beforeLine);
    }
}

}  // namespace

void fillNoticeBoard(ScrollView* board, const NoticeRows& rows) {
    Ref<Widget> model = layouts::load("ui/NewVersionLogin/NewGamePlacard_2.json");
    if (!model) return;
    std::vector<Notice> notices = split(rows);
    float total = 0;
    for (const Notice& notice : notices) total += notice.height;
    board->setInnerSize({board->innerSize().width, std::max(total, board->innerSize().height)});
    float top = board->innerSize().height;
    for (const Notice& notice : notices) {
        Ref<Widget> box = model->clone();
        box->setSize({box->size().width, notice.height});
        fill(box, notice);
        top -= notice.height;
        box->setAnchor({0, 0});
        box->setPosition(5, top);
        board->addChild(box);
    }
}

void downloadNotices(Handler<> arrived) {
    std::string url = web::resourceAddress("/resource/Halvik/SERVERA/table102.xml");
    LOG_DEBUG("%s", url.c_str());
    http::get(url, [arrived](const HttpReply& reply) {
        constexpr int noAnswerText = 200;
        CLoadXml* tables = CLoadXml::GetXml();
        // Another screen may have asked, too: its answer serves both.
        const bool isHere = !tables->getGamePlacardData().empty();
        if (isHere || (reply.success && tables->Load_GameNotice(reply.body))) {
            arrived();
            return;
        }
        const Object* waiting = arrived.owner();
        if (waiting && !waiting->isClosed()) GameApi::SendError(noAnswerText);
    });
}
