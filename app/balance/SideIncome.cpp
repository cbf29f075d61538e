#include "app/balance/SideIncome.h"

#include "content/arena/Arena.h"
#include "content/arena/Tournament.h"
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "framework/Constant.h"
#include "ui/events/spec/EventSpec.h"

namespace {
constexpr int FirstZone = 3;       // from this zone on, all side battles are unlocked
constexpr double PlaysPerDay = 1;  // for each kind of battle
constexpr int BossesPerHunt = 5;   // bosses that the player kills in one boss hunt
constexpr double SeasonDays = 30;  // length of an arena or duel season
// Days in which the player earns all free rewards of an event that takes place periodically.
constexpr double DaysPerEvent = 120;
// The same for an event that is always open.
constexpr double DaysPerLastingOne = 900;
constexpr double StockBought = 0.5;  // share of an event shop's stock that the player buys with tokens

const auto& Middle(const auto& rows) { return *std::next(rows.begin(), rows.size() / 2); }

// Adds the rewards of duels. Progress in the campaign lifts the player up to the middle of the ranks.
void Duels(Purse& purse, int zone, double days) {
    auto& standings = Base::TournamentReward;
    int middle = standings.size() / 2;
    auto& standing = *std::next(standings.begin(), middle * zone / Constant::MaxZone);
    purse.Add(standing.RewardVictory, days * PlaysPerDay / 2);
    purse.Add(standing.RewardDefeat, days * PlaysPerDay / 2);
    purse.Add(standing.RewardSeason, days / SeasonDays);
    purse.Add(standing.RewardRankUp, double(middle) / Constant::MaxZone);
}

void Battles(Purse& purse, double days) {
    purse.Add(Middle(Base::TopPvP).Reward, days * PlaysPerDay);
    purse.Add(std::prev(Base::RewardSeson.end())->Reward, days / SeasonDays);
    purse.Add(Middle(Base::TitanEndGameReward).Reward, days * PlaysPerDay);
    int bosses = std::min(BossesPerHunt, Base::DailyBossBattleReward.size() - 1);
    purse.Add(Base::DailyBossBattleReward[bosses].Reward, days * PlaysPerDay);
    for (auto& mission : Base::DailyBossMission) purse.Add(mission.Rewards.front(), days / 2);
}

void OneEvent(Purse& purse, const EventSpec& event, double turns) {
    for (int step = 0; event.Track && step < event.Track->GetStepCount(); step++)
        purse.Add(event.Track->GetStep(step).Free, turns);
    if (event.Shop)
        for (auto& ware : event.Shop->Rows) purse.Add(ware.Reward, turns * StockBought * ware.Limit);
    if (event.GetPrizes)
        for (auto& prize : event.GetPrizes()) purse.Add(prize.Reward, turns * prize.ExpectedCount);
}
}  // namespace

void SideIncome::AddDays(Purse& purse, int zone, double days) {
    if (zone < FirstZone) return;
    Duels(purse, zone, days);
    Battles(purse, days);
    for (auto& [id, event] : EventSpec::GetAll())
        OneEvent(purse, event, days / (EventDefinition::Get(id).HasPeriods() ? DaysPerEvent : DaysPerLastingOne));
}
