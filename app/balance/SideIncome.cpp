#include "app/balance/SideIncome.h"

#include "content/arena/Arena.h"
#include "content/arena/Tournament.h"
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "framework/Constant.h"
#include "ui/events/spec/EventSpec.h"

namespace {
constexpr int FirstZone = 3;               // by then all of them are open
constexpr double PlaysPerDay = 1;          // of each battle
constexpr int BossesPerHunt = 5;           // that he slays
constexpr double SeasonDays = 30;          // of the arena and the duels
constexpr double DaysPerEvent = 120;       // in so many he has got all that each of them gives away
constexpr double DaysPerLastingOne = 900;  // of those that never begin anew
constexpr double StockBought = 0.5;        // of an event's shop, for its tokens

const auto& Middle(const auto& rows) { return *std::next(rows.begin(), rows.size() / 2); }

// The campaign carries him to the middle of the ladder.
void Duels(Purse& purse, int zone, double days) {
    auto& standings = Base::TournamentReward;
    int middle = standings.size() / 2;
    auto& standing = *std::next(standings.begin(), middle * zone / Constant::MaxZone);
    purse.Take(standing.RewardVictory, days * PlaysPerDay / 2);
    purse.Take(standing.RewardDefeat, days * PlaysPerDay / 2);
    purse.Take(standing.RewardSeason, days / SeasonDays);
    purse.Take(standing.RewardRankUp, double(middle) / Constant::MaxZone);
}

void Battles(Purse& purse, double days) {
    purse.Take(Middle(Base::TopPvP).Reward, days * PlaysPerDay);
    purse.Take(std::prev(Base::RewardSeson.end())->Reward, days / SeasonDays);
    purse.Take(Middle(Base::TitanEndGameReward).Reward, days * PlaysPerDay);
    int bosses = std::min(BossesPerHunt, Base::DailyBossBattleReward.size() - 1);
    purse.Take(Base::DailyBossBattleReward[bosses].Reward, days * PlaysPerDay);
    for (auto& mission : Base::DailyBossMission) purse.Take(mission.Rewards.front(), days / 2);
}

void OneEvent(Purse& purse, const EventSpec& event, double turns) {
    for (int step = 0; event.Track && step < event.Track->Steps(); step++)
        purse.Take(event.Track->Step(step).Free, turns);
    if (event.Shop)
        for (auto& ware : event.Shop->Rows) purse.Take(ware.Reward, turns * StockBought * ware.Limit);
    if (event.Prizes)
        for (auto& prize : event.Prizes()) purse.Take(prize.Reward, turns * prize.Times);
}
}  // namespace

void SideIncome::OfDays(Purse& purse, int zone, double days) {
    if (zone < FirstZone) return;
    Duels(purse, zone, days);
    Battles(purse, days);
    for (auto& [id, event] : EventSpec::All())
        OneEvent(purse, event, days / (EventDefinition::Get(id).HasPeriods() ? DaysPerEvent : DaysPerLastingOne));
}
