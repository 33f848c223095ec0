/*
 * Joins the row types of the tables into one list of types, so that generic code can handle each
 * table without naming it. LoginTables fixes which tables take part and in which order, and
 * forEach walks through them in that order. A table left out of the list is not visited.
 */
#pragma once
#include "data/ActivityRows.h"
#include "data/BattleRows.h"
#include "data/CampaignRows.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "data/ShopRows.h"
#include "data/SpareRows.h"
#include "data/TextRows.h"
#include "data/TownRows.h"

// Holds no data: the types themselves are the content, and the class is used without an object.
template <class... Rows>
struct RowTypes {
    // The action is a callable with a template parameter and no arguments, such as []<class Row>()
    // {}. The fold over the comma runs strictly from left to right, one call finishing before the
    // next begins.
    template <class Action>
    static void forEach(Action&& action) {
        (action.template operator()<Rows>(), ...);
    }
};

// Every table that the login reads, in the order it reads them.
using LoginTables =
    RowTypes<Gen_Quality, RES_PATH_DATA, MAP_DATA, NPC_DATA, BUILD_ID, TEXT_DATA, CHECKPOINT_CONF, MSG_CMD,
             GEM_ATTR, BUY_GEN_BATTLE, S_GEN_EXP, DIRTY_WORD, STRONG_MONEY, GLOBAL_VARIABLE, STORE_TYPE_DATA,
             TEXT_REPLACE_DATA, BROADCAST, BATTLE_TIME, POZHEN_DATA, GEM_REMOVE_COST, BATTLE_HEAD,
             INDEX_BATSCENE, INDEX_MONSTER, PZ_BUYCOUNT_COST, GEN_ID_CONFIG, BUILDING_ID, TRAINING_HALL,
             NEWMAP_DATA, FLIGHTLEVEL_CONF, VItemData, Monster, FlightSceneResData, GENERAL_ACTIVE_AWARD,
             GENERAL_ACTIVE_TASK, GENERAL_LUCKY_LOTTERY, DisStone, GENERAL_LUCKY, CONTINUE_AWARD, GuildConfig,
             SpiritInfo, SIGNIN_DATE, _FlightSkill_, ACHIEVENMENT, MENTORING_DATE, CHICKEN_DATE,
             SacrificeTable, Recharge_Type, VIP_Package, VIP_Level, First_Reward, MysteryStoreTable,
             StoreRefreshTime, COMBIND_GEM_TOOL, COMBIND_EQUIP, GuildBattle, GuildBattleRegulation, GuideData,
             Smriti_Quality_Config, FourMatrixInfo, FourBigMatrixInfo, FourMatrixResetInfo, GenStation,
             SooildStation, MarketTable, MarketRefreshTime, BuildEndText, GenAdvanced, RoleTaskDetail,
             AthleticAward, ArenaShop, PropertyTable<1>, PropertyTable<2>, PropertyTable<3>, PropertyTable<4>,
             PropertyTable<5>, LevelOpen, SkillLevelUp, GenLuck, GenLuckAtt, GuideBossData, TownBox, KeyWaste,
             ContinuousLogin, ReinforcementData, ArmyRageData, EquipPrice, KongMingISO, RuseSkillExp,
             RuseSkillOpenLevel, TowerBoxReview, FourBeastsConversion, TowerShop, RuseSkillNew, Money>;
