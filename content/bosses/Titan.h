#pragma once
#include "content/Mission.h"
#include "content/Package.h"

ENUM(TitanMissionType, PlayTitan, KillTitanByPlayer, KillPlayerByTitan, BecomeTitan, TopOne)
using TitanMissionEntity = TieredMissionRow<TitanMissionType>;

// The rules of the titan battle. Times are in seconds. A bonus of 0.5 means 50 % more.
struct TitanConfigEntity {
    int MaxEnergy = 0;
    int BattleTime = 0;
    int AmountAbilities = 0;  // number of abilities that the player starts with
    int BotAmountAbilities = 0;
    int ImmuneTime = 0;
    float GiantSizeMul = 0;  // bonuses of the fighter who is currently the titan
    float GiantHpMul = 0;
    float GiantDmgMul = 0;
    float GiantAbilitySizeMul = 0;
    float GiantAbilityDmgMul = 0;
    int GiantNumberKillToHeal = 0;       // number of kills after which the titan heals; 0 = never
    float GiantHealHpAfterKillHero = 0;  // percentage of the maximum health
    int ReviveTime = 0;
    float ReviveDistanceFromTitan = 0;
    float GreedTitanHp = 0;              // percentage
    float GreedRarityDecreaseDmg = 0;    // probability in percent
    float GreedDecreaseDmgMul = 0;       // percentage
    float LobbyRarityExceptMaxHero = 0;  // probability of a random hero in percent
    float BattleHpBotDiffMain = 0;       // percentage
    float BattleDmgBotDiffMain = 0;      // percentage
    int ScoreTitanKilled = 0;
    int ScoreHeroKilled = 0;
    float TitanRefreshTarget = 0;
    float TitanRarityFindNewTarget = 0;  // probability in percent
    FIELDS(MaxEnergy, BattleTime, AmountAbilities, BotAmountAbilities, ImmuneTime, GiantSizeMul, GiantHpMul,
           GiantDmgMul, GiantAbilitySizeMul, GiantAbilityDmgMul, GiantNumberKillToHeal, GiantHealHpAfterKillHero,
           ReviveTime, ReviveDistanceFromTitan, GreedTitanHp, GreedRarityDecreaseDmg, GreedDecreaseDmgMul,
           LobbyRarityExceptMaxHero, BattleHpBotDiffMain, BattleDmgBotDiffMain, ScoreTitanKilled, ScoreHeroKilled,
           TitanRefreshTarget, TitanRarityFindNewTarget)
};

// The reward for a player's rank at the end of the battle.
struct TitanEndGameRewardEntity {
    int Top = 0;
    std::vector<LootData> Reward;
    FIELDS(Top, Reward)
};

namespace Base {
const TitanConfigEntity& TitanConfig();
// In the order of the players' ranks, starting with the winner. Players who give up get the reward for rank 6.
extern ListTable<TitanEndGameRewardEntity> TitanEndGameReward;
extern Table<int, TitanMissionEntity> TitanMission;
extern ShopTable TitanShop;  // items that are sold for medals
extern PackageTable TitanExchange;
}  // namespace Base
