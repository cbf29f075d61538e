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
void AddDuels(PlayerResources& resources, int zone, double dayCount) {
    const int middleRankIndex = Base::TournamentReward.size() / 2;
    const int rankIndex = middleRankIndex * zone / Constant::MaxZone;
    const TournamentRewardEntity& rank = *std::next(Base::TournamentReward.begin(), rankIndex);
    const double victoryCount = dayCount * PlaysPerDay / 2;  // the player wins every second duel
    const double defeatCount = victoryCount;
    resources.AddRewards(rank.RewardVictory, victoryCount);
    resources.AddRewards(rank.RewardDefeat, defeatCount);
    resources.AddRewards(rank.RewardSeason, dayCount / SeasonDays);
    const double ranksPerZone = double(middleRankIndex) / Constant::MaxZone;
    resources.AddRewards(rank.RewardRankUp, ranksPerZone);
}

void AddArena(PlayerResources& resources, double dayCount) {
    const RewardSesonEntity& lowestSeasonReward = *std::prev(Base::RewardSeson.end());
    resources.AddRewards(GetMiddleRow(Base::TopPvP).Reward, dayCount * PlaysPerDay);
    resources.AddRewards(lowestSeasonReward.Reward, dayCount / SeasonDays);
}

void AddTitanBattles(PlayerResources& resources, double dayCount) {
    resources.AddRewards(GetMiddleRow(Base::TitanEndGameReward).Reward, dayCount * PlaysPerDay);
}

void AddBossHunts(PlayerResources& resources, double dayCount) {
    const int killedBosses = std::min(BossesPerHunt, Base::DailyBossBattleReward.size() - 1);
    resources.AddRewards(Base::DailyBossBattleReward[killedBosses].Reward, dayCount * PlaysPerDay);
    const double completionCount = dayCount / 2;  // the player completes each mission every second day
    for (const DailyBossMissionEntity& mission : Base::DailyBossMission)
        resources.AddReward(mission.Rewards.front(), completionCount);
}

// Adds the free rewards of an event. `periodCount` is the number of event periods, which can be a fraction.
void AddEvent(PlayerResources& resources, const EventSpec& event, double periodCount) {
    if (event.Track)
        for (int step = 0; step < event.Track->GetStepCount(); step++)
            resources.AddRewards(event.Track->GetStep(step).Free, periodCount);
    if (event.Shop)
        for (const ShopItemEntity& item : event.Shop->Rows)
            resources.AddReward(item.Reward, periodCount * BoughtStockShare * item.Limit);
    if (event.GetPrizes)
        for (const Prize& prize : event.GetPrizes())
            resources.AddReward(prize.Reward, periodCount * prize.ExpectedCount);
}
}  // namespace

void SideIncome::AddDailyIncome(PlayerResources& resources, int zone, double dayCount) {
    if (zone < FirstUnlockedZone) return;
    AddDuels(resources, zone, dayCount);
    AddArena(resources, dayCount);
    AddTitanBattles(resources, dayCount);
    AddBossHunts(resources, dayCount);
    for (const auto& [eventId, event] : EventSpec::GetAll()) {
        const bool isRecurring = EventDefinition::Get(eventId).HasSchedule();
        const double daysPerPeriod = isRecurring ? DaysPerEvent : DaysPerPermanentEvent;
        AddEvent(resources, event, dayCount / daysPerPeriod);
    }
}
