// Checks that players can reach all goals of an event in time. For example, an event lasts 7 days, and players earn 100
// tokens per day. Then a pass that costs 800 tokens cannot be completed.
//
// Three types describe an event:
// - EventDefinition: its records and tokens
// - EventSpec: its battles, missions and shops, as the screens show them
// - EventPlan: the dates of its periods in each year
//
// EventGoalCheck compares a goal with the player's progress per day.
#include "app/check/EventBudget.h"

#include "app/check/EventGoalCheck.h"
#include "app/check/TokensPerRun.h"
#include "content/quests/Rookie.h"
#include "content/store/BattlePass.h"
#include "save/Search.h"
#include "services/remote/LocalRemoteConfig.h"
#include "ui/events/spec/EventSpec.h"

namespace {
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
    // A permanent event never ends. But players who need more than two and a half years for a goal would give up.
    constexpr int maxDaysInPermanentEvent = 900;
    if (!definition.HasSchedule()) return maxDaysInPermanentEvent;
    const std::vector<EventPlan::Period> plannedPeriods = FindPlannedPeriods(definition);
    if (!plannedPeriods.empty())
        return std::ranges::min(plannedPeriods, {}, &EventPlan::Period::GetDayCount).GetDayCount();
    const auto nearestPeriod = definition.GetSchedule().GetCurrentOrNearestPeriod();
    return MidnightsBetween(nearestPeriod.Start, nearestPeriod.End);
}

// Returns how many tokens the player earns per day in runs of the event, on easy difficulty.
double GetTokensPerDayFromRuns(GameEvent event, const EventRun& run) {
    const int dropMultiplier = run.GetDropMultiplier ? run.GetDropMultiplier(Difficulty::Easy) : 1;
    return TypicalDay::Runs * GetTokensPerRun(event) * dropMultiplier;
}

// Returns the number of tokens in packages that cost no money.
int CountFreeTokens(const EventDefinition& definition) {
    int tokens = 0;
    for (const PackageEntity& package : *definition.Packages.Rows)
        if (package.Product.empty()) tokens += definition.CountTokens(package.Reward);
    return tokens;
}

// Returns the average number of tokens per day from missions and free packages. If the missions of an event have
// tiers, the player can claim everything only once in the whole event. In all other events, everything returns each
// day.
double GetTokensPerDayFromRewards(const EventDefinition& definition, const MissionBoard& missions) {
    double tokens = CountFreeTokens(definition);
    for (const EventMission& mission : missions.GetMissions()) tokens += definition.CountTokens({mission.Reward});
    return missions.IsTiered ? tokens / GetShortestPeriodDays(definition) : tokens;
}

double GetPassCost(const RewardTrack& pass) {
    double totalCost = 0;
    for (int step = 0; step < pass.GetStepCount(); step++) totalCost += pass.GetStepCost(step);
    return totalCost;
}

EventGoalCheck CreateGoalCheck(GameEvent event) {
    return EventGoalCheck(GetEnumName(event), GetShortestPeriodDays(EventDefinition::Get(event)));
}

// Each of the following functions prints the goals of an event, and returns false if one of them is not balanced.

bool CheckTokenGoals(GameEvent event, const EventSpec& spec) {
    const EventDefinition& definition = EventDefinition::Get(event);
    const double tokensPerDay =
        GetTokensPerDayFromRuns(event, spec.Run) + GetTokensPerDayFromRewards(definition, spec.Missions);
    EventGoalCheck check = CreateGoalCheck(event);
    if (spec.Track) check.CheckGoal("complete pass", GetPassCost(*spec.Track), tokensPerDay);
    if (spec.Shop) check.CheckShopPrices(spec.Shop->Rows, tokensPerDay);
    check.CheckMissions(spec.Missions);
    return check.AreGoalsBalanced();
}

bool CheckKillPass(GameEvent event, const CountedPassTable& pass) {
    EventGoalCheck check = CreateGoalCheck(event);
    check.CheckEventPassForKills(pass);
    return check.AreGoalsBalanced();
}

bool CheckRookieKills() {
    constexpr int lastRookieZone = 8;
    const double requiredKills = double(Base::RookieMission[RookieMissionType::KillEnemy].Target.back());
    EventGoalCheck check("Rookie", Constant::TimeRookie.Days());
    check.CheckGoal("mission KillEnemy", requiredKills, TypicalDay::GetKillsPerDay(0, lastRookieZone));
    return check.AreGoalsBalanced();
}

// The check runs without a saved game, so the records of the events contain no missions at first.
// RepairPeriodRecords() adds all missions that a record lacks.
void AddMissionsToRecords() {
    for (const auto& [event, spec] : EventSpec::GetAll()) EventDefinition::Get(event).RepairPeriodRecords();
}
}  // namespace

bool PrintAndCheckEventGoals() {
    AddMissionsToRecords();
    EventGoalCheck::PrintTitles();
    bool areBalanced = true;
    for (const auto& [event, spec] : EventSpec::GetAll()) areBalanced &= CheckTokenGoals(event, spec);
    areBalanced &= CheckKillPass(GameEvent::BattlePass, Base::BattlePass);
    areBalanced &= CheckKillPass(GameEvent::HeroPass, Base::BattlePassRovaza);
    areBalanced &= CheckRookieKills();
    return areBalanced;
}
