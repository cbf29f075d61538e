// Checks that players can reach all goals of an event in time. Estimates how many tokens they earn per day, and
// compares this with the price of each goal.
#include "app/check/EventBudget.h"

#include <cstdio>

#include "app/check/EventGoalCheck.h"
#include "content/bosses/Titan.h"
#include "content/quests/Rookie.h"
#include "content/store/BattlePass.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "services/remote/EventPlan.h"
#include "ui/events/spec/EventSpec.h"

namespace {
constexpr int UnlimitedDays = 900;  // number of days in which the goals of a permanent event must be reachable
constexpr int LastRookieZone = 8;

// Returns the periods of the event in the remote configuration. Returns an empty list if the configuration does not
// contain the event.
std::vector<EventPlan::Period> FindPlannedPeriods(const EventDefinition& definition) {
    if (!definition.Announcement) return {};
    for (const EventPlan& plan : LocalRemoteConfig::LoadEventPlans())
        if (plan.StartSettingName == definition.Announcement->Start.Name) return plan.Periods;
    return {};
}

// Returns the length of the event's shortest period, in days.
int GetShortestPeriodDays(const EventDefinition& definition) {
    if (!definition.HasSchedule()) return UnlimitedDays;
    const std::vector<EventPlan::Period> plannedPeriods = FindPlannedPeriods(definition);
    if (!plannedPeriods.empty())
        return std::ranges::min(plannedPeriods, {}, &EventPlan::Period::GetDayCount).GetDayCount();
    const EventPeriod nearestPeriod = definition.GetSchedule().GetCurrentOrNearestPeriod();
    return MidnightsBetween(nearestPeriod.Start, nearestPeriod.End);
}

// Returns how often a boss drops tokens before it dies. The boss drops tokens each time it has lost `lostHealthPercent`
// percent of its health.
int GetDropCountOfBoss(double lostHealthPercent) { return int(100 / lostHealthPercent) - 1; }
constexpr double CarriersPerRun = 200;  // number of ordinary enemies per run that drop a token

// Returns the number of pumpkins that the typical hero earns in one run on easy difficulty, without a revival.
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
    const double droppedByLivingBoss = bossDropCount * tuning.EnemySantaBoss_HealthLoss_AmountGiftDrop *
                                       tuning.EnemySantaBoss_HealthLoss_xTimesRewardGift;
    const double droppedByDyingBoss = tuning.EnemySantaBoss_Die_AmountGiftDrop;
    return (CarriersPerRun + droppedByLivingBoss + droppedByDyingBoss) * tuning.Christmas_DropChristmasBox;
}
double GetHeroMedalsPerRun() {
    constexpr double dropCount = 500;
    return dropCount * Tuning().NewHeroMode_MedalDropNumberBase;
}
double GetTitanMedalsPerRun() {
    constexpr int middleRankIndex = 3;  // the fourth of six players
    const LootData& medals = Base::TitanEndGameReward[middleRankIndex].Reward.front();
    return double(medals.GetIdOrAmount());
}
double GetPizzasPerRun() { return 170; }  // an estimate
double GetBossesPerRun() { return 5; }    // all bosses of a hunt

const std::map<GameEvent, double (*)()> tokenEstimates = {
    {GameEvent::Halloween, GetPumpkinsPerRun}, {GameEvent::Christmas, GetChristmasBoxesPerRun},
    {GameEvent::BattleFood, GetPizzasPerRun},  {GameEvent::DailyBoss, GetBossesPerRun},
    {GameEvent::Titan, GetTitanMedalsPerRun},  {GameEvent::NewHero, GetHeroMedalsPerRun},
};

// Returns how many tokens the player earns per day in runs of the event.
double GetTokensFromRuns(const EventDefinition& definition, const EventSpec& event) {
    const auto* getTokensPerRun = FindValue(tokenEstimates, definition.Id);
    if (!getTokensPerRun) return 0;
    const double tokens = TypicalDay::Runs * (*getTokensPerRun)();
    const bool hasDifficulties = event.Run.GetDropMultiplier != nullptr;
    return hasDifficulties ? tokens * event.Run.GetDropMultiplier(Difficulty::Easy) : tokens;
}

// Returns the average number of tokens per day from runs, missions and the free package. Rewards that can be claimed
// only once are spread over all days of the event.
double GetTokensPerDay(const EventDefinition& definition, const EventSpec& event) {
    const PackageEntity& freePackage = *definition.Packages.Rows->begin();
    double tokensFromRewards = definition.CountTokens(freePackage.Reward);
    for (const EventMission& mission : event.Missions.GetMissions())
        tokensFromRewards += definition.CountTokens({mission.Reward});
    const bool areDailyRewards = !event.Missions.IsTiered;
    const int daysPerReward = areDailyRewards ? 1 : GetShortestPeriodDays(definition);
    return GetTokensFromRuns(definition, event) + tokensFromRewards / daysPerReward;
}

double GetPassCost(const RewardTrack& pass) {
    double totalCost = 0;
    for (int step = 0; step < pass.GetStepCount(); step++) totalCost += pass.GetStepCost(step);
    return totalCost;
}

// Returns a check of the event's goals. The check sets `areGoalsReachable` to false if a goal cannot be reached in
// time.
EventGoalCheck CreateGoalCheck(GameEvent event, bool& areGoalsReachable) {
    const int periodDays = GetShortestPeriodDays(EventDefinition::Get(event));
    return EventGoalCheck(GetEnumName(event), periodDays, areGoalsReachable);
}

void CheckGoalsOfEvent(const EventSpec& event, const EventGoalCheck& check, const EventDefinition& definition) {
    // Adds the missions to the event's records. They are missing because this check loads no saved game.
    definition.RepairPeriodRecords();
    const double tokensPerDay = GetTokensPerDay(definition, event);
    if (event.Track) check.CheckGoal("complete pass", GetPassCost(*event.Track), tokensPerDay);
    if (event.Shop) check.CheckShopPrices(event.Shop->Rows, tokensPerDay);
    check.CheckMissions(event.Missions);
}

void CheckKillPasses(bool& areGoalsReachable) {
    const CountedPassTable& battlePass = Base::BattlePass;
    const CountedPassTable& heroPass = Base::BattlePassRovaza;
    CreateGoalCheck(GameEvent::BattlePass, areGoalsReachable).CheckEventPassForKills(battlePass);
    CreateGoalCheck(GameEvent::HeroPass, areGoalsReachable).CheckEventPassForKills(heroPass);
}

void CheckRookieKills(bool& areGoalsReachable) {
    const double requiredKills = double(Base::RookieMission[RookieMissionType::KillEnemy].Target.back());
    const double killsPerDay = TypicalDay::GetKillsPerDay(0, LastRookieZone);
    const EventGoalCheck check("Rookie", Constant::TimeRookie.Days(), areGoalsReachable);
    check.CheckGoal("mission KillEnemy", requiredKills, killsPerDay);
}
}  // namespace

bool AreEventGoalsBalanced() {
    std::printf("\nevent       goal                        amount  per day  days limit\n");
    bool areGoalsReachable = true;
    for (const auto& [eventId, event] : EventSpec::GetAll())
        CheckGoalsOfEvent(event, CreateGoalCheck(eventId, areGoalsReachable), EventDefinition::Get(eventId));
    CheckKillPasses(areGoalsReachable);
    CheckRookieKills(areGoalsReachable);
    return areGoalsReachable;
}
