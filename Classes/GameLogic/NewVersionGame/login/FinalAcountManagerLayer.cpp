#include "login/FinalAcountManagerLayer.h"

#include "core/ComLoadingLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/ShellServices.h"
#include "core/widgets/Line.h"
#include "data/CLoadXml.h"
#include "data/TextRows.h"
#include "engine/scene/Action.h"
#include "engine/ui/Button.h"
#include "login/AccountRecordManager.h"
#include "login/FianalLoginScene.h"
#include "login/FinalLoginDeleteAccountLayer.h"

using namespace engine;

namespace {
// The latest account stands in the fields, the others in the list.
constexpr int listedSlots[] = {1, 2, 3};
constexpr float rowHeight = 64, listMargin = 11, nameRoom = 300;
std::string numbered(const char* name, int slot) { return name + itostr(slot); }

// The platform's codes are numbers of texts; for one that is new it has words of its own.
void explain(const WebReply& reply) {
    if (CLoadXml::GetXml()->GetTextData(reply.code())) return GameApi::SendError(reply.code());
    GameApi::SendError(reply.msg());
}
}  // namespace

FinalAcountManagerLayer::FinalAcountManagerLayer()
    : AccountForm("FinalAcountManagerLayer"),
      isForNewcomer_(!AccountRecordManager::getIndance()->getOneAccountRecord(0)) {
    // Who has no account yet is to start at once, not to log in.
    load(isForNewcomer_ ? "ui/NewVersionLogin/FinalLoginNewcomerLayer.json"
                        : "ui/NewVersionLogin/FinalLoginAcountLayer.json",
         Margins::covered, 2);
    nameField_ = addField("ImageView_UserName", KeyboardKind::text, 1);
    passwordField_ = addField("ImageView_PassWordName", KeyboardKind::password, 2);
    onClick("Button_AccountList", &FinalAcountManagerLayer::OnShowAccountList);
    for (int slot : listedSlots) {
        onClick(numbered("Panel_NameRecord", slot), &FinalAcountManagerLayer::OnSelectRecord);
        onClick(numbered("Button_RemoveNameRecord", slot), &FinalAcountManagerLayer::OnRemoveRecord);
    }
    onClick("Button_EnterGame", &FinalAcountManagerLayer::OnLoginGame);
    onClick("Button_RegistGame", &FinalAcountManagerLayer::OnRegistGame);
    onClick("Button_OneKey", &FinalAcountManagerLayer::OnOneKey);
    UpdateInputRecord();
    startUpdate();
    popUp();
}

void FinalAcountManagerLayer::update(float) {
    if (nameField_->text().empty() && !passwordField_->text().empty()) passwordField_->setText("");
    // His account was made, but its login has failed. To start at once would make another.
    const bool hasAccount = AccountRecordManager::getIndance()->getOneAccountRecord(0);
    if (isForNewcomer_ && hasAccount && !ComLoadingLayer::awaited()) {
        goOn(&FianalLoginScene::AddAcountManagerLayer);
    }
}

// ---- Remembered accounts

void FinalAcountManagerLayer::UpdateInputRecord() {
    AccountRecordManager* records = AccountRecordManager::getIndance();
    if (auto latest = records->getOneAccountRecord(0)) {
        nameField_->setText(latest->name);
        passwordField_->setText(latest->password);
    }
    int listed = 0;
    for (int slot : listedSlots) {
        auto record = records->getOneAccountRecord(slot);
        setEnabled(numbered("Panel_NameRecord", slot), record != nullptr);
        if (record) setLine(root(), numbered("Label_NameRecord", slot), record->name, nameRoom);
        listed += record != nullptr;
    }
    // The list covers no more than it needs; without rows there is none.
    if (Widget* list = widget("ImageView_NameRecordBg")) {
        list->setSize({list->size().width, static_cast<float>(listed) * rowHeight + 2 * listMargin});
    }
    for (int slot : listedSlots) {
        if (Widget* row = widget(numbered("Panel_NameRecord", slot))) {
            row->setPosition(row->position().x, static_cast<float>(listed - slot) * rowHeight + listMargin);
        }
    }
    setEnabled("Button_AccountList", listed > 0);
    if (listOpen_ && listed == 0) OnShowAccountList();
}

void FinalAcountManagerLayer::OnShowAccountList() {
    Widget* list = widget("ImageView_NameRecordBg");
    auto button = widget<Button>("Button_AccountList");
    if (!list || !button) return;
    list->stopActions();
    listOpen_ = !listOpen_;
    std::string sign = listOpen_ ? "pack_up" : "pull_down";
    button->setPicture("ui/NewVersionLogin/Ombrel/btn_" + sign + "_normal.png");
    button->setPressedPicture("ui/NewVersionLogin/Ombrel/btn_" + sign + "_pressed.png");
    constexpr float wholeWay = 0.2f;
    if (listOpen_) {
        // A field takes touches also where the list covers it.
        setEnabled("ImageView_PassWordName", false);
        list->run(scaleTo((1 - list->scaleY()) * wholeWay, 1));
    } else {
        list->run(sequence({scaleTo(list->scaleY() * wholeWay, 1, 0),
                            call([this](Node*) { setEnabled("ImageView_PassWordName", true); })}));
    }
}

void FinalAcountManagerLayer::OnSelectRecord(Widget* row) {
    AccountRecordManager* records = AccountRecordManager::getIndance();
    auto chosen = records->getOneAccountRecord(row->tag());
    if (!chosen) return;
    records->addOneAccountRecord(chosen->name, chosen->password);
    UpdateInputRecord();
    OnShowAccountList();
}

void FinalAcountManagerLayer::OnRemoveRecord(Widget* button) {
    slotToRemove_ = button->tag();
    auto record = AccountRecordManager::getIndance()->getOneAccountRecord(slotToRemove_);
    if (record && !GamePlayer::GetPlayer()->GetRegisterLayer("FinalLoginDeleteAccountLayer")) {
        addChild(make<FinalLoginDeleteAccountLayer>(record->name), 2);
    }
}

void FinalAcountManagerLayer::RemoveRecord() {
    AccountRecordManager::getIndance()->removeOneAccountRecord(slotToRemove_);
    UpdateInputRecord();
}

// ---- Logging in

void FinalAcountManagerLayer::OnLoginGame() {
    auto scene = FianalLoginScene::getInstance();
    if (scene && !scene->oneKeyAccount) GameApi::playEffect(Sound::click);
    account_ = nameField_->text();
    password_ = passwordField_->text();
    constexpr int notJsonText = 201;
    ask("/Ombrel_platform/auth/Pelmo/accountLoginAuth.php",
        {{"account", account_},
         {"password", password_},
         {"channelId", itostr(GamePlayer::GetPlayer()->m_iChannelId)},
         {"gameId", "1"},
         {"version", clientVersion}},
        notJsonText, [this](const WebReply& reply) { OnLoginCallback(reply); });
}

void FinalAcountManagerLayer::OnLoginCallback(const WebReply& reply) {
    GamePlayer* player = GamePlayer::GetPlayer();
    if (reply.hasNumber("usePromocode")) player->m_bUsePromocode = reply.number("usePromocode") == 1;
    if (reply.code() == web::refused) return GameApi::SendError(reply.msg());
    if (reply.code() != web::loggedIn) return explain(reply);
    reply.takeZones();
    AccountRecordManager::getIndance()->addOneAccountRecord(account_, password_);
    player->m_strAccount = account_;
    player->m_strPassword = password_;
    player->m_iIdentity = reply.number("identity");
    if (reply.number("isAppTest") == 1) player->m_bIsAppTest = true;
    goOn(&FianalLoginScene::AddEnterLayer);
}

void FinalAcountManagerLayer::OnOneKey() {
    GameApi::playEffect(Sound::click);
    constexpr int notJsonText = 205;
    ask("/Ombrel_platform/auth/Pelmo/oneKeyRegAuth.php",
        {{"channelId", itostr(GamePlayer::GetPlayer()->m_iChannelId)}, {"osType", "2"}, {"imei", ""}},
        notJsonText, [this](const WebReply& reply) { OnOneKeyUrlCallback(reply); });
}

void FinalAcountManagerLayer::OnOneKeyUrlCallback(const WebReply& reply) {
    if (reply.code() == web::registered) {
        std::string name = reply.text("name"), password = reply.text("pwd");
        GameApi::SendError(reply.msg());
        GameApi::SendError(1056, name);
        GameApi::SendError(1057, password);
        AccountRecordManager::getIndance()->addOneAccountRecord(name, password);
        UpdateInputRecord();
        GamePlayer::GetPlayer()->m_strAccount = name;
        if (auto scene = FianalLoginScene::getInstance()) scene->oneKeyAccount = scene->accountIsNews = true;
        OnLoginGame();
    }
    explain(reply);
}

void FinalAcountManagerLayer::OnRegistGame() {
    GameApi::playEffect(Sound::click);
    goOn(&FianalLoginScene::AddRegistAcountLayer);
}
