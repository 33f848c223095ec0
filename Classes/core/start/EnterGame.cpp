// The player's whole state arrives in one reply, which also opens the town.
#include <set>

#include "battle/GameHurdleManager.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "core/ShellServices.h"
#include "core/start/NewGameScene.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/settings/Settings.h"
#include "generals/GeneralManager.h"
#include "generals/RuseSkills.h"
#include "items/GameBagManager.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMReLogin.pb.h"
#include "social/FriendManager.h"
#include "social/GameEmailManager.h"

using namespace engine;

namespace {

void fillGenerals(const RespEnterGameMsg& reply) {
    GeneralManager* generals = GeneralManager::getInstance();
    for (const VSimpleGen& general : reply.simplegenlist()) LOG_DEBUG("gen id = %d", general.genid());
    for (const VGeneralPos& position : reply.genposlist()) {
        LOG_DEBUG("genPos %d gen id = %d", position.pos(), position.genid());
    }
    for (const VSimpleGen& general : reply.simplegenlist()) generals->SetSimpleGen(general);
    for (const VGeneralPos& position : reply.genposlist()) generals->SetGenPos(position);
    for (const VGenSoul& soul : reply.vgensoullist()) generals->SetGenSoul(soul);
    for (const VRoleSkill& skill : reply.vroleskill()) RuseSkills::setRuseSkill(skill);
    LOG_DEBUG("gen soul map size = %d", generals->GetGenSoulMapSize());
}

void fillBag(const RespEnterGameMsg& reply) {
    GameBagManager* bag = GameBagManager::getIndance();
    for (const VItem& item : reply.bagitemlist()) bag->addItemToBag(item, false);
    bag->setMaxBagPosNum(reply.open().maxbagposnum());
    bag->setOpenBagPosNum(reply.open().openbagposnum());
}

void fillMail(const RespEnterGameMsg& reply) {
    GameEmailManager* mail = GameEmailManager::getInstance();
    std::set<int> listed;
    for (const VEmailTitle& title : reply.mailtitlelist()) {
        mail->addTitle(VEmailTitleData(title, EMailStatus_Unread));
        listed.insert(title.id());
    }
    mail->keepUnread(listed);
}

void fillFriends(const RespEnterGameMsg& reply) {
    FriendManager* friends = FriendManager::getFriendManager();
    friends->clearFriends();
    friends->clearApplyList();
    for (const VRole& role : reply.friendlist()) friends->addToFriendList(role);
    for (const VApplyFriend& request : reply.applyfriendlist()) friends->addToApplyList(request);
    friends->updateMaxFriendNum();
    friends->setstrengthTime(reply.surrecvfriendenergytimes());
}

void fillOffers(const RespEnterGameMsg& reply) {
    GamePlayer* player = GamePlayer::GetPlayer();
    for (const VShopItem& item : reply.shopitems()) {
        if (item.cate() == VShopItem::OFF_SALE) player->SetShopItemToSpecialMap(item);
        if (item.cate() == VShopItem::HOT_SALE) player->SetShopItemToHotSaleMap(item);
    }
}

}  // namespace

void GamePlayer::ReqEnterGame() {
    m_bInGame = false;
    ReqEnterGameMsg request;
    request.set_accountid(m_iAccountId);
    request.set_logincode(m_strLoginCode);
    request.set_baiduuserid(settings::getText("baiduUserId"));
    request.set_baiduchannelid(settings::getText("baiduChannelId"));
    request.set_ostype(settings::getInt("osType"));
    LOG_INFO("Java_com_support_JniShare_JniShare_sharePushInfor");
    LOG_INFO("baiduUserId = %s", request.baiduuserid().c_str());
    LOG_INFO("baiduChannelId = %s", request.baiduchannelid().c_str());
    LOG_INFO("osType = %d", request.ostype());
    LOG_INFO("m_iAccountId = %d", m_iAccountId);
    GameApi::SendMsg(request);
}

void GamePlayer::ReqStateAgain() {
    if (GameApi::awaitsReply("ReqEnterGameMsg")) return;
    ReqEnterGame();
    m_bInGame = true;
}

void GamePlayer::refresh(const RespEnterGameMsg& reply) {
    // What was spent meanwhile is in no list.
    GameBagManager::getIndance()->removeAllItemToBag();
    const std::map<int, VGenSoul> souls = GeneralManager::getInstance()->GetGenSoulMap();
    for (auto [general, soul] : souls) {
        soul.set_num(0);
        GeneralManager::getInstance()->SetGenSoul(soul);
    }
    // The server's news tells whether it still waits.
    SpiritManager::getSpiritManager()->m_iFeastEnergyState = SpiritManager::FEAST_ENERGY_TAKEN;
    fillState(reply);
    fillMail(reply);
    if (auto town = Town::getInstance()) town->UpdateHeadAndName();
}

void GamePlayer::fillState(const RespEnterGameMsg& reply) {
    // First, because the times below count from it.
    synchronizeClock(static_cast<int>(reply.servertime()));
    SetRole(reply.role());
    m_iEnergyRecoverLeft = reply.laverecoverenergytime();
    m_iEnergyRecoverDue = GameTime() + m_iEnergyRecoverLeft;
    for (const VTraining& training : reply.traininglist()) SetTraining(training);
    *GetOpen() = reply.open();
    SetGuild(reply.guild());
    *getLoginReward() = reply.loginreward();
    *getResourcePoint() = reply.resourcepoint();
    getCoinPointActive().clear();
    for (const VCoinPointActive& active : reply.coinpointactivelist()) {
        getCoinPointActive()[static_cast<int>(getCoinPointActive().size())] = active;
    }
    setSignInPoint(reply.todayattendence());
    m_iBoughtEnergy = reply.boughtenergy();
    m_iSurplusBuyEnergy = reply.surplusbuyenergy();
    LOG_INFO("m_iBoughtEnergy = %d, iSurplusBuyEnergy = %d", m_iBoughtEnergy, m_iSurplusBuyEnergy);
    SetReLoginCode(reply.relogincode());

    fillGenerals(reply);
    fillBag(reply);
    fillFriends(reply);
    fillOffers(reply);
    for (const VHurdle& hurdle : reply.hurdlelist()) {
        GameHurdleManager::GetHurdleManagerIndance()->addPassHurdle(hurdle);
    }
}

void GamePlayer::RespEnterGame(const RespEnterGameMsg& reply) {
    LOG_INFO("GamePlayer::RespEnterGame");
    m_bInGame = true;
    fillState(reply);
    m_bMentoring = false;
    GameEmailManager::getInstance()->loadEmailFormFile();
    GameEmailManager::getInstance()->loadEmailTitleFromEmailList();
    fillMail(reply);
    NewGuideManager::getNewGuideManager()->enterGame(reply.newbieguideindex());

    director::forgetCaches();
    director::replaceScene(NewGameScene::scene(), 1);
    m_iSceneKind = SceneKind::town;
    const VRole& role = *GetRole();
    LOG_INFO("Commit User Info.......................");
    CommitGameData(role.name(), role.id(), role.level(), itostr(m_iAccountId), m_currentZone.name,
                   m_currentZone.id);
}

void GamePlayer::TimeSynchronization(const RespReLoginMsg& reply) {
    synchronizeClock(static_cast<int>(reply.servertime()));
}
