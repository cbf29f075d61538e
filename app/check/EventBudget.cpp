#include "app/check/EventBudget.h"

#include <cstdio>

#include "app/check/Budget.h"
#include "content/bosses/Titan.h"
#include "content/quests/Rookie.h"
#include "content/store/BattlePass.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "services/remote/EventPlan.h"
#include "ui/events/spec/EventSpec.h"

namespace {
constexpr int WithoutEnd = 900;  // time limit in days for events that never end
constexpr int LastRookieZone = 8;

// Returns the length of the event's shortest period, in days.
int DaysOf(const EventDefinition& kind) {
    if (!kind.HasPeriods()) return WithoutEnd;
    if (kind.Announcement)
        for (auto& event : LocalRemoteConfig::LoadEventPlans())
            if (event.StartName == kind.Announcement->Start.Name)
                return std::ranges::min(event.Periods, {}, &EventPlan::Period::GetDayCount).GetDayCount();
    EventPeriod turn = kind.GetSchedule().GetNearestPeriod();
    return MidnightsBetween(turn.Start, turn.End);
}

// Returns how often a boss drops tokens before it dies, if it drops them for each `percent` percent of lost health.
int Sheds(double percent) { return int(100 / percent) - 1; }
constexpr double CarriersPerRun = 200;  // ordinary enemies that drop a token

// The following functions return the tokens that the typical hero earns in one run on easy, without a revival.
double Pumpkins() {
    const GameConfig& t = Tuning();
    double shed = Sheds(t.Halloween_PercentHealthGrimReaperDrop) * t.Halloween_PercentHealthGrimReaperDropNumber;
    double fromBoss = (shed + t.Halloween_KillGrimReaperDropNumber) * t.Halloween_BossDropPumpkinMul;
    return (CarriersPerRun + fromBoss) * t.Halloween_PumpkinDropNumber;
}
double ChristmasBoxes() {
    const GameConfig& t = Tuning();
    double shed = Sheds(t.EnemySantaBoss_HealthLoss_AmountHealthLossToDropGift) *
                  t.EnemySantaBoss_HealthLoss_AmountGiftDrop * t.EnemySantaBoss_HealthLoss_xTimesRewardGift;
    return (CarriersPerRun + shed + t.EnemySantaBoss_Die_AmountGiftDrop) * t.Christmas_DropChristmasBox;
}
double Medals() {
    constexpr double drops = 500;
    return drops * Tuning().NewHeroMode_MedalDropNumberBase;
}
double TitanMedals() {
    constexpr int middlePlace = 4;
    return double(std::next(Base::TitanEndGameReward.begin(), middlePlace - 1)->Reward.front().Number());
}
double Pizzas() { return 170; }
double Bosses() { return 5; }

const std::map<GameEvent, double (*)()> hauls = {
    {GameEvent::Halloween, Pumpkins}, {GameEvent::Christmas, ChristmasBoxes}, {GameEvent::BattleFood, Pizzas},
    {GameEvent::DailyBoss, Bosses},   {GameEvent::Titan, TitanMedals},        {GameEvent::NewHero, Medals},
};

// Returns the average number of tokens per day from runs, missions and the free package. Tiered missions and their
// package can be claimed only once in a period, so their tokens are spread over its days; only the first tier counts.
double TokensPerDay(const EventDefinition& kind, const EventSpec& event) {
    auto* haul = FindValue(hauls, kind.Id);
    double fromRuns = haul ? TypicalDay::Runs * (*haul)() : 0;
    if (event.Run.GetDropMultiplier) fromRuns *= event.Run.GetDropMultiplier(Difficulty::Easy);
    double others = kind.CountTokens(kind.Packages.Rows->begin()->Reward);
    for (const EventMission& mission : event.Missions.GetMissions()) others += kind.CountTokens({mission.Reward});
    return fromRuns + others / (event.Missions.IsTiered ? DaysOf(kind) : 1);
}

void Check(const Budget& budget, const EventDefinition& kind, const EventSpec& event) {
    double perDay = TokensPerDay(kind, event), whole = 0;
    for (int step = 0; event.Track && step < event.Track->GetStepCount(); step++)
        whole += event.Track->GetStepCost(step);
    if (event.Track) budget.AddGoal("whole pass", whole, perDay);
    if (event.Shop) budget.AddShop(event.Shop->Rows, perDay);
    budget.AddMissions(event.Missions);
}
}  // namespace

bool PrintEventBudget() {
    bool isReached = true;
    auto of = [&](GameEvent id) { return Budget(NameOf(id), DaysOf(EventDefinition::Get(id)), isReached); };

    std::printf("\nevent       goal                         needs    a day  days    of\n");
    for (auto& [id, event] : EventSpec::GetAll()) {
        const EventDefinition& kind = EventDefinition::Get(id);
        for (const StoredRecord& record : kind.Records)
            record.Record.Fix();  // adds the player's missions, which the check needs
        Check(of(id), kind, event);
    }
    of(GameEvent::BattlePass).AddKillPass(Base::BattlePass);
    of(GameEvent::HeroPass).AddKillPass(Base::BattlePassRovaza);

    double kills = double(Base::RookieMission[RookieMissionType::KillEnemy].Target.back());
    Budget("Rookie", Constant::TimeRookie.Days(), isReached)
        .AddGoal("mission KillEnemy", kills, TypicalDay::GetKills(0, LastRookieZone));
    return isReached;
}
