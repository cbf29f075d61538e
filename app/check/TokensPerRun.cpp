// Estimates how many tokens the hero collects in one run of an event. How many enemies a typical player kills is an
// assumption, and the tuning determines how much each of them drops.
#include "app/check/TokensPerRun.h"

#include "content/bosses/Titan.h"
#include "save/Search.h"
#include "save/Tuning.h"

namespace {
constexpr double CarriersPerRun = 200;  // ordinary enemies that drop a token
constexpr double HeroMedalDropsPerRun = 500;
constexpr double PizzasPerRun = 170;
constexpr double BossesPerHunt = 5;

// Returns how often a boss drops tokens before it dies. The boss drops tokens each time it has lost `lostHealthPercent`
// percent of its health.
int GetDropCountOfBoss(double lostHealthPercent) { return int(100 / lostHealthPercent) - 1; }

double GetPumpkinsPerRun() {
    const GameConfig& tuning = Tuning();
    const int bossDropCount = GetDropCountOfBoss(tuning.Halloween_PercentHealthGrimReaperDrop);
    const double droppedByLivingBoss = bossDropCount * tuning.Halloween_PercentHealthGrimReaperDropNumber;
    const double droppedByDyingBoss = tuning.Halloween_KillGrimReaperDropNumber;
    const double droppedByBoss = (droppedByLivingBoss + droppedByDyingBoss) * tuning.Halloween_BossDropPumpkinMul;
    return (CarriersPerRun + droppedByBoss) * tuning.Halloween_PumpkinDropNumber;
}

double GetChristmasBoxesPerRun() {
    const GameConfig& tuning = Tuning();
    const int bossDropCount = GetDropCountOfBoss(tuning.EnemySantaBoss_HealthLoss_AmountHealthLossToDropGift);
    const double boxesPerDrop =
        tuning.EnemySantaBoss_HealthLoss_AmountGiftDrop * tuning.EnemySantaBoss_HealthLoss_xTimesRewardGift;
    const double droppedByLivingBoss = bossDropCount * boxesPerDrop;
    const double droppedByDyingBoss = tuning.EnemySantaBoss_Die_AmountGiftDrop;
    return (CarriersPerRun + droppedByLivingBoss + droppedByDyingBoss) * tuning.Christmas_DropChristmasBox;
}

double GetHeroMedalsPerRun() { return HeroMedalDropsPerRun * Tuning().NewHeroMode_MedalDropNumberBase; }

double GetTitanMedalsPerRun() {
    constexpr int middleRankIndex = 3;  // the fourth of six players
    const LootData& medals = Base::TitanEndGameReward[middleRankIndex].Reward.front();
    return double(medals.GetIdOrAmount());
}
}  // namespace

double GetTokensPerRun(GameEvent event) {
    switch (event) {
        case GameEvent::Halloween:
            return GetPumpkinsPerRun();
        case GameEvent::Christmas:
            return GetChristmasBoxesPerRun();
        case GameEvent::BattleFood:
            return PizzasPerRun;
        case GameEvent::DailyBoss:
            return BossesPerHunt;
        case GameEvent::Titan:
            return GetTitanMedalsPerRun();
        case GameEvent::NewHero:
            return GetHeroMedalsPerRun();
        default:
            return 0;
    }
}
