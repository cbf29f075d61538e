#pragma once
#include "content/Mission.h"
#include "content/Package.h"

ENUM(TitanMissionType, PlayTitan, KillTitanByPlayer, KillPlayerByTitan, BecomeTitan, TopOne)
using TitanMissionEntity = TieredMissionRow<TitanMissionType>;

// The rules of the titan battle. Times are in seconds; a gain of 0.5 is half as much again.
struct TitanConfigEntity {
    int MaxEnergy = 0;
    int BattleTime = 0;
    int AmountAbilities = 0;  // that the player starts with
    int BotAmountAbilities = 0;
    int ImmuneTime = 0;
    float GiantSizeMul = 0;  // gains of whoever is the titan
    float GiantHpMul = 0;
    float GiantDmgMul = 0;
    float GiantAbilitySizeMul = 0;
    float GiantAbilityDmgMul = 0;
    int GiantNumberKillToHeal = 0;       // 0: never
    float GiantHealHpAfterKillHero = 0;  // percent
    int ReviveTime = 0;
    float ReviveDistanceFromTitan = 0;
    float GreedTitanHp = 0;              // percent
    float GreedRarityDecreaseDmg = 0;    // percent chance
    float GreedDecreaseDmgMul = 0;       // percent
    float LobbyRarityExceptMaxHero = 0;  // percent chance of a random hero
    float BattleHpBotDiffMain = 0;       // percent
    float BattleDmgBotDiffMain = 0;      // percent
    int ScoreTitanKilled = 0;
    int ScoreHeroKilled = 0;
    float TitanRefreshTarget = 0;
    float TitanRarityFindNewTarget = 0;  // percent chance
    FIELDS(MaxEnergy, BattleTime, AmountAbilities, BotAmountAbilities, ImmuneTime, GiantSizeMul, GiantHpMul,
           GiantDmgMul, GiantAbilitySizeMul, GiantAbilityDmgMul, GiantNumberKillToHeal, GiantHealHpAfterKillHero,
           ReviveTime, ReviveDistanceFromTitan, GreedTitanHp, GreedRarityDecreaseDmg, GreedDecreaseDmgMul,
           LobbyRarityExceptMaxHero, BattleHpBotDiffMain, BattleDmgBotDiffMain, ScoreTitanKilled, ScoreHeroKilled,
           TitanRefreshTarget, TitanRarityFindNewTarget)
};

// What a place at the end of the battle brings.
struct TitanEndGameRewardEntity {
    int Top = 0;
    std::vector<LootData> Reward;
    FIELDS(Top, Reward)
};

namespace Base {
const TitanConfigEntity& TitanConfig();
// By place, the winner first; who gives up has the sixth.
extern ListTable<TitanEndGameRewardEntity> TitanEndGameReward;
extern Table<int, TitanMissionEntity> TitanMission;
extern ShopTable TitanShop;  // for medals
extern PackageTable TitanExchange;
}  // namespace Base
