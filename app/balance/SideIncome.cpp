// Estimates what a typical player earns outside of the campaign: in duels, in the arena and in events.
#include "app/balance/SideIncome.h"

#include "content/arena/Arena.h"
#include "content/arena/Tournament.h"
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "framework/Constant.h"
#include "ui/events/spec/EventSpec.h"

namespace {
constexpr int FirstZoneWithSideBattles = 3;
constexpr double PlaysPerDay = 1;  // number of times per day that the player plays each kind of battle
constexpr int BossesPerHunt = 5;   // bosses that the player kills in one boss hunt
constexpr double SeasonDays = 30;  // length of an arena or duel season, in days
// Numbers of days in which the player earns all free rewards of an event.
constexpr double DaysToFinishRecurringEvent = 120;
constexpr double DaysToFinishPermanentEvent = 900;
constexpr double BoughtStockShare = 0.5;  // share of an event shop's stock that the player buys with tokens

// Returns the row for an average result. The rows are sorted by place.
template <class Rows>
const auto& GetMiddleRow(const Rows& rows) {
    return *std::next(rows.begin(), rows.size() / 2);
}

// The player's rank in duels rises with each zone. At the end of the campaign, the player has the middle rank.
int GetRankIndexAfterCampaign() { return Base::TournamentReward.size() / 2; }

const TournamentRewardEntity& GetDuelRewards(int zone) {
    const int rankIndex = GetRankIndexAfterCampaign() * zone / Constant::MaxZone;
    return *std::next(Base::TournamentReward.begin(), rankIndex);
}

void AddDuelRewards(PlayerResources& resources, int zone, double dayCount) {
    const TournamentRewardEntity& rewards = GetDuelRewards(zone);
    const double victoryCount = dayCount * PlaysPerDay / 2;  // the player wins every second duel
    const double defeatCount = victoryCount;
    resources.AddRewards(rewards.RewardVictory, victoryCount);
    resources.AddRewards(rewards.RewardDefeat, defeatCount);
    resources.AddRewards(rewards.RewardSeason, dayCount / SeasonDays);
}

// Adds the rewards for the ranks that the player reaches in this zone. They do not depend on the number of days,
// because the player gets each rank only once.
void AddRankUpRewards(PlayerResources& resources, int zone) {
    const double ranksPerZone = double(GetRankIndexAfterCampaign()) / Constant::MaxZone;
    resources.AddRewards(GetDuelRewards(zone).RewardRankUp, ranksPerZone);
}

void AddArenaRewards(PlayerResources& resources, double dayCount) {
    const RewardSesonEntity& lowestSeasonReward = *std::prev(Base::RewardSeson.end());
    resources.AddRewards(GetMiddleRow(Base::TopPvP).Reward, dayCount * PlaysPerDay);
    resources.AddRewards(lowestSeasonReward.Reward, dayCount / SeasonDays);
}

void AddTitanRewards(PlayerResources& resources, double dayCount) {
    resources.AddRewards(GetMiddleRow(Base::TitanEndGameReward).Reward, dayCount * PlaysPerDay);
}

void AddBossHuntRewards(PlayerResources& resources, double dayCount) {
    const int mostRewardedKills = Base::DailyBossBattleReward.size() - 1;  // the first row is for a hunt without kills
    const int killedBosses = std::min(BossesPerHunt, mostRewardedKills);
    resources.AddRewards(Base::DailyBossBattleReward[killedBosses].Reward, dayCount * PlaysPerDay);
    const double completionCount = dayCount / 2;  // the player completes each mission every second day
    for (const DailyBossMissionEntity& mission : Base::DailyBossMission)
        resources.AddReward(mission.Rewards.front(), completionCount);
}

void AddFreeTrackRewards(PlayerResources& resources, const RewardTrack& track, double periodCount) {
    for (int step = 0; step < track.GetStepCount(); step++) resources.AddRewards(track.GetStep(step).Free, periodCount);
}

void AddItemsBoughtWithTokens(PlayerResources& resources, const CurrencyShop& shop, double periodCount) {
    for (const ShopItemEntity& item : shop.Rows) {
        const double boughtCount = periodCount * BoughtStockShare * item.Limit;
        resources.AddReward(item.Reward, boughtCount);
    }
}

// Adds the free rewards of an event. `periodCount` is the number of event periods, which can be a fraction.
void AddEventRewards(PlayerResources& resources, const EventSpec& event, double periodCount) {
    if (event.Track) AddFreeTrackRewards(resources, *event.Track, periodCount);
    if (event.Shop) AddItemsBoughtWithTokens(resources, *event.Shop, periodCount);
    for (const Prize& prize : event.GetPrizes()) resources.AddReward(prize.Reward, periodCount * prize.ExpectedCount);
}
}  // namespace

void SideIncome::AddBattleAndEventIncome(PlayerResources& resources, int zone, double dayCount) {
    if (zone < FirstZoneWithSideBattles) return;
    AddDuelRewards(resources, zone, dayCount);
    AddRankUpRewards(resources, zone);
    AddArenaRewards(resources, dayCount);
    AddTitanRewards(resources, dayCount);
    AddBossHuntRewards(resources, dayCount);
    for (const auto& [eventId, event] : EventSpec::GetAll()) {
        const bool isRecurring = EventDefinition::Get(eventId).HasSchedule();
        const double daysToFinish = isRecurring ? DaysToFinishRecurringEvent : DaysToFinishPermanentEvent;
        AddEventRewards(resources, event, dayCount / daysToFinish);
    }
}
