#pragma once
#include "engine/base/Event.h"
#include "engine/base/Geometry.h"

// Events of the whole game. Two kinds of events are declared elsewhere: an event that contains a row of a data table is
// beside the type of the row, and an event about a saved record is beside the record.

class Enemy;
class Hero;
class Human;
struct DamageData;
struct EnemyDieData;
struct HeroDieData;
struct TournamentConfigEntity;
struct RunResult;

EVENT(HideUI, 2, const std::string&)
EVENT(RewardedVideoAdOpen, 6)
EVENT(RewardedVideoAdClose, 7)
EVENT(PurchaseRewarded, 8, const std::string&)  // product ID; posted after its goods were granted
EVENT(LoadSuccess, 9)
EVENT(PauseGame, 211)  // the game is in the background
EVENT(PauseAudioGame, 213)
EVENT(ResumeAudioGame, 214)

// Fighters

// A hit on a hero. Listeners of BeforeHitHero may change the damage.
struct HeroHitData {
    Hero& Target;
    DamageData& Damage;
};
// An action of a hero that can trigger the effects of gear sets, such as a critical hit.
struct HeroActionData {
    Human* Source;
    Point Position;  // where the action has happened
};
EVENT(DieEnemy, 19, const EnemyDieData&)
EVENT(KillEnemy, 20, const EnemyDieData&)  // posted after DieEnemy, when the kill has been counted for the zone
EVENT(BeforeHitHero, 22, const HeroHitData&)
EVENT(AfterHitHero, 24, const HeroHitData&)
EVENT(DieHero, 25, const HeroDieData&)
EVENT(SpawnBoss, 38, Enemy&)
EVENT(ShowAlert, 45, Enemy&)
EVENT(HideAlert, 46, Enemy&)
EVENT(Streak, 67, int)
EVENT(CritDamage, 198, const HeroActionData&)  // position of the critical hit
EVENT(HeroTakeDmgEvent, 200, Hero&)
EVENT(RecognizePlayerInput, 131, bool)  // whether the player is steering the hero; posted in each step

// The course of a battle
EVENT(InitGame, 41)
EVENT(RunGame, 27)
EVENT(ChangeCameraSize, 193, float)
EVENT(ZoneSpawnTime, 113, int)  // seconds left
EVENT(KillElite, 114, int)      // number of elites left
EVENT(LevelUpComplete, 64)
EVENT(ClearWave, 28)
EVENT(NextLevel, 36, bool)  // whether the next level has another map
EVENT(BonusStage, 47)
EVENT(OpenTeleport, 104)
EVENT(EndCDTime, 65)
EVENT(Surrender, 40)
EVENT(Replay, 33)
EVENT(WinGame, 34)
EVENT(ShowWinGame, 35, const RunResult&)
EVENT(LoseGame, 39, const RunResult&)
EVENT(GrimReaperCooldown, 100, int)  // seconds left
EVENT(SantaBossCooldown, 139, int)

// Abilities
EVENT(StartNuclear, 194)
EVENT(StopNuclear, 195)
EVENT(SetWukong2Ability, 199, const HeroActionData&)  // a thrown sword has disappeared
EVENT(AirBombEvent, 202, const HeroActionData&)

// Gear and chests
EVENT(AoREquip, 49)
EVENT(QuickEquip, 51)
EVENT(Blacksmith, 81)
EVENT(EvolveSuccess, 87)
EVENT(UpdateViewEquipment, 89)
EVENT(CheckDotBlacksmith, 91)
EVENT(EndRollArtifact, 95, int)
EVENT(RevertEquipment, 99, int)
EVENT(RevertPet, 210, int)

// Shops, quests and passes
EVENT(ReceiveBattlePass, 58, int)  // level of the pass; the same in all Receive…Pass events
EVENT(ClaimDailyQuest, 61)
EVENT(ClaimAchievement, 62)
EVENT(BuyPremium, 66)
EVENT(BuyZonePackage, 97, int)
EVENT(BuyBlackMarket, 98, int)
EVENT(UpdateGrowthItem, 116)
EVENT(ClaimGrowthItem, 117)

// Seasonal events
EVENT(ReceiveEvent, 79, int)  // level of the pass; -1 for any other reward
EVENT(ClaimHalloweenMission, 101)
EVENT(ReceiveHalloweenPass, 105, int)
EVENT(BuyHalloweenExchangeSuccess, 108, int)
EVENT(ClaimChristmasMission, 134)
EVENT(ReceiveChristmasPass, 136, int)
EVENT(BuyChristmasExchangeSuccess, 138, int)
EVENT(NewHeroModeClaimMission, 185)
EVENT(NewHeroModeChangeMedal, 187)
EVENT(NewHeroModeBuyExchangeSuccess, 188, int)
EVENT(NewHeroModeUpdateShopItem, 190)
EVENT(PizzaClaimMission, 229)
EVENT(BuyPackageSuccess, 230, int)
EVENT(PizzaExchangeSuccesfull, 231)
EVENT(OnGetBingo, 237)
EVENT(BingoClaimMission, 240)
EVENT(ClaimMissionWheelEvent, 247)

// The arena
EVENT(ShowTimeUp, 69)
EVENT(RewardEndGamePvP, 68)

// The duel
ENUM(TournamentRoundResult, None, Win, Lose, Burn)
EVENT(EnterTournament, 119, const TournamentConfigEntity&)
EVENT(EnterNewRoundTournament, 121, const TournamentConfigEntity&)
EVENT(StartBattleTournament, 125)
EVENT(EndRoundTournament, 122, TournamentRoundResult)
EVENT(TournamentVictory, 126)
EVENT(TournamentDefeat, 127)
EVENT(UpdateHudInfoTournament, 128)
EVENT(UpdateHUDTimerTournament, 129, int)    // seconds left
EVENT(EndTimerEffectTournament, 130, float)  // damage of each further burn, in percent of the maximum health
EVENT(UITournamentUpdateRankItem, 133, Object*)

// The boss of the day
EVENT(DailyBossUpdateBossHUD, 146)
EVENT(DailyBossUpdateTimer, 147, int)
EVENT(DailyBossNewBossSpawn, 148)
EVENT(DailyBossEndGame, 149)
EVENT(DailyBossClaimMission, 151)
EVENT(ReceiveDailyBossPass, 153, int)
EVENT(DailyBossBuyExchangeSuccess, 154, int)
EVENT(DailyBossShowTextRound, 155, int)

// Titans
EVENT(TitanShowTextBecomeTitan, 163, Hero&)
EVENT(TitanSetNewTitan, 170, Hero&)
EVENT(TitanHeroDie, 166, Human*)  // the killer; nullptr if there is none
EVENT(TitanReviveSuccess, 184, Hero&)
EVENT(TitanUpdateTimerBattle, 169, int)
EVENT(TitanTimeOut, 171)
EVENT(TitanShowEndGameHUD, 174)
EVENT(TitanClaimMission, 177)
EVENT(TitanBuyExchangeSuccess, 180, int)
EVENT(TitanUpdateShopItem, 183)

// The pizza battle
EVENT(LootPizza, 74, int)
EVENT(SpawnEnemyBattleFood, 75)

// Events that no game code listens to. Test scripts and tests use them to follow battles and purchases.
EVENT(ShowUI, 1, const std::string&)  // name of the panel
EVENT(CompleteTutorial, 55, int)
EVENT(NextStepTutorial, 56)
EVENT(Tap2ContinueTutorial, 57)
EVENT(SpawnEnemy, 18, Enemy&)
EVENT(HitHero, 23)
EVENT(DieHeroComplete, 26)
EVENT(ReviveBFDone, 94)
EVENT(SpawnWave, 21, int)
EVENT(StartingAbility, 52)
EVENT(ShowCwSuccess, 37)
EVENT(UpSkin, 17, int)
EVENT(NewHero, 115, int)
EVENT(OpenChestSCoroutine, 118, bool)
EVENT(GoFromDailyQuestAchievement, 60)
EVENT(ReceivedMissionRookie, 110, int)  // number of the day
EVENT(ClaimDailyGift, 215)
EVENT(OnGetBingoRewardContainer, 236)
EVENT(PvpShowSelectAbility, 208)
EVENT(PvpEndChooseSelectAbility, 209, bool)  // whether the time ran out; the same in all EndChoose events
EVENT(ShowAbilityTournament, 123, const TournamentConfigEntity&)
EVENT(AutoApplyAbilityBotTournament, 120)
EVENT(EndChooseAbilityTournament, 124, bool)
EVENT(DailyBossEnterNewRoundBattle, 141)
EVENT(DailyBossShowAbilityBattle, 143, int)  // number of abilities that the player may choose
EVENT(DailyBossEndChooseAbilityBattle, 144)
EVENT(DailyBossStartBattle, 145)
EVENT(TitanShowAbility, 157, int)
EVENT(TitanEndChooseAbility, 158, bool)
EVENT(TitanWaitOppotunity, 159, bool)
EVENT(TitanShowPickBoss, 160)
EVENT(TitanStartBattle, 162, Hero&)
EVENT(TitanTitanDie, 167, Human*)
EVENT(TitanHeal, 176, Hero&)
EVENT(TitanClickGoOnMission, 178, int)
EVENT(DisappearEnemyBF, 78, const EnemyDieData&)
EVENT(BattleFoodShowAbilityBattle, 206, int)
EVENT(BattleFoodEndChooseAbilityBattle, 207)
