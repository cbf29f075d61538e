/*
 * Adds the expected income of a player to a purse, from runs, from days and from the first win in
 * a zone. Nothing is drawn randomly: amounts are multiplied by chances and shares, so fractions of
 * rewards are normal. The three functions only add to the purse and can be called separately.
 */
#include "content/balance/Income.h"

#include <numeric>

#include "content/balance/Crowd.h"
#include "content/battle/Drop.h"
#include "content/quests/Quest.h"
#include "content/store/BattlePass.h"
#include "content/store/Daily.h"
#include "content/store/IdleReward.h"
#include "content/store/LuckyWheel.h"
#include "framework/Constant.h"

namespace {
constexpr double PickedUp = 0.7;   // of what enemies drop
constexpr double RestsPerDay = 2;  // each fills the chest of who rests
constexpr double PassDays = 30;    // he finishes one pass in so many

void TakeDrops(Purse& purse, const DropGGEEntity& drop, double kills) {
    // The average of minimum and maximum: 100 kills with a chance of 0.5 for 10 to 20 coins give
    // 750.
    purse.Coins += kills * drop.CoinDropChance * (drop.CoinMin + drop.CoinMax) / 2;
    purse.Diamonds += kills * drop.DiamondDropChance * (drop.DiamondMin + drop.DiamondMax) / 2;
    purse.TakeGear(drop.EquipmentRarityChance, kills * drop.EquipmentDropChance);
}

void Spin(Purse& purse, double spins) {
    using Constant::spinWheelCount, Constant::spinWheelCountRarity;
    // Expected prizes for each spin: counts of 1, 2 and 3 with chances of 0.5, 0.3 and 0.2 give
    // 1.7.
    double prizes = std::inner_product(spinWheelCount.begin(), spinWheelCount.end(), spinWheelCountRarity.begin(), 0.);
    double weights = 0;
    // The prizes' weights can have any sum, so it is needed before each share can be worked out.
    for (auto& prize : Base::LuckyWheel) weights += prize.Rarity;
    for (auto& prize : Base::LuckyWheel) purse.Take(prize.Reward, spins * prizes * prize.Rarity / weights);
}
}  // namespace

void Income::OfRuns(Purse& purse, const ZoneEntity& zone, double runs) {
    for (auto& level : zone.Level) purse.Take(level.Reward, runs);
    TakeDrops(purse, Base::DropOfZone(zone.Id), runs * Crowd(zone).Kills * PickedUp);
    // One spin fewer than there are levels: 10 levels give 9 spins in each run.
    Spin(purse, runs * (zone.Level.size() - 1));
    // At 8 runs a day and 30 days for a pass, 240 runs bring each free step once.
    for (auto& step : Base::BattlePass) purse.Take(step.Free, runs / RunsPerDay / PassDays);
}

void Income::OfDays(Purse& purse, int zone, double days) {
    auto& rest = Base::IdleReward[zone];
    purse.Take(rest.After(rest.MaxTime), days * RestsPerDay);
    // Spreads the days evenly over the calendar: with 7 entries, 14 days take each entry twice.
    for (auto& day : Base::Daily) purse.Take(day.Rewards, days / Base::Daily.size());
    for (auto& quest : Base::QuestDaily) purse.Take(quest.Rewards, days);
    for (auto& gift : Base::DailyGift) purse.Take(gift.Rewards, days * gift.Limit);
    purse.Open(ChestType::Silver, days);
    purse.Open(ChestType::Royal, days);
}

void Income::OfFirstWin(Purse& purse, int zone) {
    int won = 1;  // zones that the chain has asked for so far
    for (auto& quest : Base::Quest) {
        // Updated before the comparison, so a PassChapter quest belongs to its own target. For
        // zone 2, the rewards run from the quest with target 3 up to the next PassChapter quest
        // with another target. Quests before the first PassChapter count for zone 0.
        if (quest.Type == QuestType::PassChapter) won = quest.Target;
        if (won == zone + 1 && quest.Active) purse.Take(quest.Rewards);
    }
}
