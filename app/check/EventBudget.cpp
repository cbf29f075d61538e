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

// Returns the length of the event's shortest period, in days.
int GetShortestPeriodDays(const EventDefinition& definition) {
    if (!definition.HasSchedule()) return UnlimitedDays;
    if (definition.Announcement)
        for (auto& event : LocalRemoteConfig::LoadEventPlans())
            if (event.StartName == definition.Announcement->Start.Name)
                return std::ranges::min(event.Periods, {}, &EventPlan::Period::GetDayCount).GetDayCount();
    EventPeriod period = definition.GetSchedule().GetNearestPeriod();
    return MidnightsBetween(period.Start, period.End);
}

// Returns how often a boss drops tokens before it dies. It drops them each time it has lost `percent` percent of its
// health.
int GetDropCount(double percent) { return int(100 / percent) - 1; }
constexpr double CarriersPerRun = 200;  // number of ordinary enemies per run that drop a token

// Returns the number of pumpkins that the typical hero earns in one run on easy difficulty, without a revival.
double GetPumpkinsPerRun() {
    const GameConfig& tuning = Tuning();
    double droppedByHealthLoss =
        GetDropCount(tuning.Halloween_PercentHealthGrimReaperDrop) * tuning.Halloween_PercentHealthGrimReaperDropNumber;
    double fromBoss =
        (droppedByHealthLoss + tuning.Halloween_KillGrimReaperDropNumber) * tuning.Halloween_BossDropPumpkinMul;
    return (CarriersPerRun + fromBoss) * tuning.Halloween_PumpkinDropNumber;
}
double GetChristmasBoxesPerRun() {
    const GameConfig& tuning = Tuning();
    double droppedByHealthLoss = GetDropCount(tuning.EnemySantaBoss_HealthLoss_AmountHealthLossToDropGift) *
                                 tuning.EnemySantaBoss_HealthLoss_AmountGiftDrop *
                                 tuning.EnemySantaBoss_HealthLoss_xTimesRewardGift;
    return (CarriersPerRun + droppedByHealthLoss + tuning.EnemySantaBoss_Die_AmountGiftDrop) *
           tuning.Christmas_DropChristmasBox;
}
double GetHeroMedalsPerRun() {
    constexpr double drops = 500;
    return drops * Tuning().NewHeroMode_MedalDropNumberBase;
}
double GetTitanMedalsPerRun() {
    constexpr int middlePlace = 4;
    return double(std::next(Base::TitanEndGameReward.begin(), middlePlace - 1)->Reward.front().GetIdOrAmount());
}
double GetPizzasPerRun() { return 170; }
double GetBossesPerRun() { return 5; }

const std::map<GameEvent, double (*)()> tokensPerRun = {
    {GameEvent::Halloween, GetPumpkinsPerRun}, {GameEvent::Christmas, GetChristmasBoxesPerRun},
    {GameEvent::BattleFood, GetPizzasPerRun},  {GameEvent::DailyBoss, GetBossesPerRun},
    {GameEvent::Titan, GetTitanMedalsPerRun},  {GameEvent::NewHero, GetHeroMedalsPerRun},
};

// Returns the average number of tokens per day from runs, missions and the free package. Rewards that can be claimed
// only once are spread over all days of the event.
double GetTokensPerDay(const EventDefinition& definition, const EventSpec& event) {
    auto* getTokens = FindValue(tokensPerRun, definition.Id);
    double fromRuns = getTokens ? TypicalDay::Runs * (*getTokens)() : 0;
    if (event.Run.GetDropMultiplier) fromRuns *= event.Run.GetDropMultiplier(Difficulty::Easy);
    double otherTokens = definition.CountTokens(definition.Packages.Rows->begin()->Reward);
    for (const EventMission& mission : event.Missions.GetMissions())
        otherTokens += definition.CountTokens({mission.Reward});
    return fromRuns + otherTokens / (event.Missions.IsTiered ? GetShortestPeriodDays(definition) : 1);
}

void CheckEvent(const EventGoalCheck& budget, const EventDefinition& definition, const EventSpec& event) {
    double tokensPerDay = GetTokensPerDay(definition, event);
    if (event.Track) {
        double passCost = 0;
        for (int step = 0; step < event.Track->GetStepCount(); step++) passCost += event.Track->GetStepCost(step);
        budget.CheckGoal("complete pass", passCost, tokensPerDay);
    }
    if (event.Shop) budget.CheckShopPrices(event.Shop->Rows, tokensPerDay);
    budget.CheckMissions(event.Missions);
}
}  // namespace

bool CheckEventGoals() {
    bool isReached = true;
    auto makeBudget = [&](GameEvent id) {
        return EventGoalCheck(GetEnumName(id), GetShortestPeriodDays(EventDefinition::Get(id)), isReached);
    };

    std::printf("\nevent       goal                        amount  per day  days limit\n");
    for (auto& [id, event] : EventSpec::GetAll()) {
        const EventDefinition& definition = EventDefinition::Get(id);
        for (const StoredRecord& record : definition.PeriodRecords)
            record.Record.Fix();  // adds the player's missions to the record
        CheckEvent(makeBudget(id), definition, event);
    }
    makeBudget(GameEvent::BattlePass).CheckKillPass(Base::BattlePass);
    makeBudget(GameEvent::HeroPass).CheckKillPass(Base::BattlePassRovaza);

    double kills = double(Base::RookieMission[RookieMissionType::KillEnemy].Target.back());
    EventGoalCheck("Rookie", Constant::TimeRookie.Days(), isReached)
        .CheckGoal("mission KillEnemy", kills, TypicalDay::GetKillsPerDay(0, LastRookieZone));
    return isReached;
}
