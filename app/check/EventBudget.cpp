// Checks that players can reach all goals of an event in time. Estimates how many tokens they earn per day, and
// compares this with the price of each goal.
//
// Four types describe an event: EventDefinition its records and tokens, EventSpec its battles, missions and shops,
// EventPlan the dates in each year, and EventPeriod a single period with its exact times.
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

// Rough estimates of how much a typical player collects in one run.
constexpr double CarriersPerRun = 200;  // ordinary enemies that drop a token
constexpr double HeroMedalDropsPerRun = 500;
constexpr double PizzasPerRun = 170;
constexpr double BossesPerHunt = 5;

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
double GetHeroMedalsPerRun() { return HeroMedalDropsPerRun * Tuning().NewHeroMode_MedalDropNumberBase; }
double GetTitanMedalsPerRun() {
    constexpr int middleRankIndex = 3;  // the fourth of six players
    const LootData& medals = Base::TitanEndGameReward[middleRankIndex].Reward.front();
    return double(medals.GetIdOrAmount());
}

// Returns 0 for events without battles.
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

// Returns how many tokens the player earns per day in runs of the event.
double GetTokensFromRuns(const EventDefinition& definition, const EventSpec& event) {
    const double tokens = TypicalDay::Runs * GetTokensPerRun(definition.Id);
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

EventGoalCheck CreateGoalCheck(GameEvent event) {
    return EventGoalCheck(GetEnumName(event), GetShortestPeriodDays(EventDefinition::Get(event)));
}

bool AreGoalsBalanced(GameEvent eventId, const EventSpec& event) {
    const EventDefinition& definition = EventDefinition::Get(eventId);
    definition.RepairPeriodRecords();  // adds the missions, which are missing because this check loads no saved game
    const double tokensPerDay = GetTokensPerDay(definition, event);
    EventGoalCheck check = CreateGoalCheck(eventId);
    if (event.Track) check.CheckGoal("complete pass", GetPassCost(*event.Track), tokensPerDay);
    if (event.Shop) check.CheckShopPrices(event.Shop->Rows, tokensPerDay);
    check.CheckMissions(event.Missions);
    return check.AreGoalsBalanced();
}

bool IsKillPassBalanced(GameEvent event, const CountedPassTable& pass) {
    EventGoalCheck check = CreateGoalCheck(event);
    check.CheckEventPassForKills(pass);
    return check.AreGoalsBalanced();
}

bool AreRookieKillsReachable() {
    const double requiredKills = double(Base::RookieMission[RookieMissionType::KillEnemy].Target.back());
    const double killsPerDay = TypicalDay::GetKillsPerDay(0, LastRookieZone);
    EventGoalCheck check("Rookie", Constant::TimeRookie.Days());
    check.CheckGoal("mission KillEnemy", requiredKills, killsPerDay);
    return check.AreGoalsBalanced();
}
}  // namespace

bool AreEventGoalsBalanced() {
    std::printf("\nevent       goal                        amount  per day  days limit\n");
    bool areBalanced = true;
    for (const auto& [eventId, event] : EventSpec::GetAll()) areBalanced &= AreGoalsBalanced(eventId, event);
    areBalanced &= IsKillPassBalanced(GameEvent::BattlePass, Base::BattlePass);
    areBalanced &= IsKillPassBalanced(GameEvent::HeroPass, Base::BattlePassRovaza);
    areBalanced &= AreRookieKillsReachable();
    return areBalanced;
}
