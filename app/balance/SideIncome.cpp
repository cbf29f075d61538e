#include "app/balance/SideIncome.h"

#include "content/arena/Arena.h"
#include "content/arena/Tournament.h"
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "framework/Constant.h"
#include "ui/events/spec/EventSpec.h"

namespace {
constexpr int FirstUnlockedZone = 3;  // first zone at which all side battles are unlocked
constexpr double PlaysPerDay = 1;     // number of times per day that the player plays each kind of battle
constexpr int BossesPerHunt = 5;      // bosses that the player kills in one boss hunt
constexpr double SeasonDays = 30;     // length of an arena or duel season, in days
// Number of days in which the player earns all free rewards of a recurring event.
constexpr double DaysPerEvent = 120;
// Number of days in which the player earns all free rewards of a permanent event.
constexpr double DaysPerPermanentEvent = 900;
constexpr double BoughtStockShare = 0.5;  // share of an event shop's stock that the player buys with tokens

const auto& GetMiddleRow(const auto& rows) { return *std::next(rows.begin(), rows.size() / 2); }

// Adds the rewards of duels. The player's rank rises with progress in the campaign, up to the middle rank.
void AddDuels(PlayerResources& purse, int zone, double days) {
    auto& ranks = Base::TournamentReward;
    int middleRank = ranks.size() / 2;
    auto& rank = *std::next(ranks.begin(), middleRank * zone / Constant::MaxZone);
    purse.AddRewards(rank.RewardVictory, days * PlaysPerDay / 2);
    purse.AddRewards(rank.RewardDefeat, days * PlaysPerDay / 2);
    purse.AddRewards(rank.RewardSeason, days / SeasonDays);
    purse.AddRewards(rank.RewardRankUp, double(middleRank) / Constant::MaxZone);
}

void AddBattles(PlayerResources& purse, double days) {
    purse.AddRewards(GetMiddleRow(Base::TopPvP).Reward, days * PlaysPerDay);
    purse.AddRewards(std::prev(Base::RewardSeson.end())->Reward, days / SeasonDays);
    purse.AddRewards(GetMiddleRow(Base::TitanEndGameReward).Reward, days * PlaysPerDay);
    int bosses = std::min(BossesPerHunt, Base::DailyBossBattleReward.size() - 1);
    purse.AddRewards(Base::DailyBossBattleReward[bosses].Reward, days * PlaysPerDay);
    for (auto& mission : Base::DailyBossMission) purse.AddReward(mission.Rewards.front(), days / 2);
}

void AddEvent(PlayerResources& purse, const EventSpec& event, double periods) {
    if (event.Track)
        for (int step = 0; step < event.Track->GetStepCount(); step++)
            purse.AddRewards(event.Track->GetStep(step).Free, periods);
    if (event.Shop)
        for (auto& item : event.Shop->Rows) purse.AddReward(item.Reward, periods * BoughtStockShare * item.Limit);
    if (event.GetPrizes)
        for (auto& prize : event.GetPrizes()) purse.AddReward(prize.Reward, periods * prize.ExpectedCount);
}
}  // namespace

void SideIncome::AddDailyIncome(PlayerResources& resources, int zone, double dayCount) {
    if (zone < FirstUnlockedZone) return;
    AddDuels(resources, zone, dayCount);
    AddBattles(resources, dayCount);
    for (auto& [id, event] : EventSpec::GetAll())
        AddEvent(resources, event,
                 dayCount / (EventDefinition::Get(id).HasSchedule() ? DaysPerEvent : DaysPerPermanentEvent));
}
