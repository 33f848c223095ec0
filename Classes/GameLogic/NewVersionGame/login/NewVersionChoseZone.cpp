#include "login/NewVersionChoseZone.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "login/FianalLoginScene.h"

using namespace engine;

namespace {

constexpr int columns = 3;
constexpr float rowGap = 16, zoneNameRoom = 184;

using Zones = std::map<int, SERVER_LIST>;

// The same text on a label and on its outline copies.
void setTexts(Widget* item, const std::string& label, std::initializer_list<const char*> copies,
              const std::string& text) {
    setText(item, label, text);
    for (const char* copy : copies) setText(item, label + copy, text);
}

void showStatus(Widget* item, const SERVER_LIST& zone) {
    enum { open = 1, full, maintenance };
    static const std::map<int, Color> colors = {
        {open, {118, 244, 44}}, {full, {255, 23, 23}}, {maintenance, {166, 166, 166}}};
    auto color = colors.find(zone.status);
    auto name = widget<Label>(item, "Label_ServerName");
    if (name && color != colors.end()) name->setColor(color->second);
    if (zone.status == full) {
        setPicture(item, "ImageView_TagFull", "ui/NewVersionLogin/Common/new_denglu_baoman_icon.png");
    }
    if (zone.status == maintenance) {
        setPicture(item, "ImageView_TagFull", "ui/NewVersionLogin/Common/new_denglu_weihu_icon.png");
        setVisible(item, "ImageView_NewPic", false);
        item->setTouchEnabled(false);
    }
}

}  // namespace

NewVersionChoseZone::NewVersionChoseZone() : LoginStep("NewVersionChoseZone") {
    load("ui/NewVersionLogin/NewUIChoseZone_1.json", Margins::covered, 2);
    onClick("Button_Close", &NewVersionChoseZone::OnClose);
    InitArea();
    InitAll();
    InitRecom();
    InitRecent();
    GameApi::showWinAction(root(), SHOW_WIN_POP);
}

// There is one area; it has the name that its first zone gives.
void NewVersionChoseZone::InitArea() {
    auto view = widget<ScrollView>("ScrollView_Left");
    Ref<Widget> area = layouts::load("ui/NewVersionLogin/NewUILeftWidget.json");
    if (!view || !area) return;
    area->setName("NewUILeftWidget_1");
    area->setPosition(area->position().x, view->innerSize().height - area->size().height);
    const Zones& zones = GamePlayer::GetPlayer()->m_mapAllZones;
    if (!zones.empty()) {
        setTexts(area, "Label_TotalName", {"Left", "Right", "Up", "Down"}, zones.begin()->second.areaName);
    }
    area->setTouchEnabled(true);
    area->onClick(this, &NewVersionChoseZone::OnTouchArea);
    view->addChild(area);
    OnTouchArea(area);
}

void NewVersionChoseZone::OnTouchArea(Widget* area) { engine::setVisible(area, "ImageView_Bright", true); }

void NewVersionChoseZone::InitAll() {
    auto view = widget<ScrollView>("ScrollView_Right");
    if (!view) return;
    int place = 0;
    for (const auto& [position, zone] : GamePlayer::GetPlayer()->m_mapAllZones) {
        Ref<Widget> item = InitServerItem(zone, "NewVersionChoseZoneAll_");
        if (!item) return;
        float rowHeight = item->size().height + rowGap;
        if (place == 0) {
            size_t rows = (GamePlayer::GetPlayer()->m_mapAllZones.size() + columns - 1) / columns;
            view->setInnerSize({view->innerSize().width, static_cast<float>(rows) * rowHeight});
        }
        int row = place / columns + 1;
        item->setPosition(item->size().width * static_cast<float>(place % columns),
                          view->innerSize().height - rowHeight * static_cast<float>(row));
        view->addChild(item);
        ++place;
    }
}

void NewVersionChoseZone::InitRecom() {
    Zones zones = GamePlayer::GetPlayer()->m_mapRecommendZones;
    // The platform may fill up the list by starting again.
    auto again = std::find_if(zones.begin(), zones.end(), [&](const auto& entry) {
        return entry.first != zones.begin()->first && entry.second.id == zones.begin()->second.id;
    });
    zones.erase(again, zones.end());
    InitRow("ScrollView_Recom", "NewVersionChoseZoneRecom_", zones);
}

void NewVersionChoseZone::InitRecent() {
    const Zones& zones = GamePlayer::GetPlayer()->m_mapRecentZones;
    setVisible("Label_NoRecent", zones.empty());
    InitRow("ScrollView_Recent", "NewVersionChoseZoneRecent_", zones);
}

void NewVersionChoseZone::InitRow(const char* viewName, const char* itemName, const Zones& zones) {
    auto view = widget<ScrollView>(viewName);
    if (!view) return;
    float width = 0;
    for (const auto& [position, zone] : zones) {
        Ref<Widget> item = InitServerItem(zone, itemName);
        if (!item) return;
        item->setPosition(width, 0);
        width += item->size().width;
        view->addChild(item);
    }
    // What finds no room is reached by scrolling sideways.
    view->setInnerSize({std::max(width, view->size().width), view->size().height});
}

Ref<Widget> NewVersionChoseZone::InitServerItem(const SERVER_LIST& zone, const char* name) {
    Ref<Widget> item = layouts::load("ui/NewVersionLogin/NewUIRightWidget.json");
    if (!item) return item;
    item->setName(name + itostr(zone.id));
    item->setTag(zone.id);
    item->setTouchEnabled(true);
    item->onClick(this, &NewVersionChoseZone::OnTouchServer);
    setTexts(item, "Label_ServerName", {"1", "2", "3", "4"}, zone.name);
    for (const char* label : {"Label_ServerName", "Label_ServerName1"})
        setLine(item, label, zone.name, zoneNameRoom);
    engine::setVisible(item, "ImageView_NewPic", zone.type == 2);
    showStatus(item, zone);
    return item;
}

void NewVersionChoseZone::OnTouchServer(Widget* item) {
    GameApi::playEffect(Sound::click);
    LOG_INFO("iTag = %d", item->tag());
    ui()->setTouchOn(false);  // one choice is enough
    GamePlayer* player = GamePlayer::GetPlayer();
    for (const Zones* zones :
         {&player->m_mapRecentZones, &player->m_mapRecommendZones, &player->m_mapAllZones}) {
        for (const auto& [position, zone] : *zones) {
            if (zone.id != item->tag()) continue;
            player->m_currentZone = zone;
            break;
        }
    }
    Widget* mark = engine::widget(item, "ImageView_Green");
    if (!mark) return OnClose();
    mark->setVisible(true);
    mark->run(sequence({blink(0.5f, 4), call(Handler<>(this, &NewVersionChoseZone::OnClose))}));
}

void NewVersionChoseZone::OnClose() { goOn(&FianalLoginScene::AddEnterLayer); }
