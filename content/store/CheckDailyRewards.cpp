// Checks rules for the tables of daily and idle rewards that a single cell cannot show. CheckDailyRewardTables() at the
// end lists all checks.
#include "content/battle/Hero.h"
#include "content/check/ConsistencyCheck.h"
#include "content/progression/Pet.h"
#include "content/store/Daily.h"
#include "content/store/IdleReward.h"
#include "content/store/LuckyWheel.h"
#include "content/store/Vip.h"

namespace {
constexpr int DaysPerWeek = 7;
constexpr int WheelSectors = 16;

// Checks that the calendar contains the reward on this day. The first day is 1.
void CheckCalendarDay(ConsistencyCheck& check, int dayNumber, const LootData& expectedReward) {
    const int dayIndex = dayNumber - 1;
    const DailyEntity* day = Base::Daily.Find(dayIndex);
    const bool hasReward = day && std::ranges::count(day->Rewards, expectedReward) > 0;
    check.Expect(hasReward, {.Table = "Daily", .Column = "Reward", .Row = {{"Index", dayIndex}}},
                 "day " + std::to_string(dayNumber) + " must contain " + ToText(expectedReward));
}

// Checks a hero or pet. If players get this reward from the calendar, the calendar must contain it.
void CheckCalendarReward(ConsistencyCheck& check, const std::optional<ReceiveData>& howToReceive,
                         const LootData& heroOrPet) {
    const bool isFromCalendar = howToReceive && howToReceive->Type == ReceiveType::Daily;
    if (isFromCalendar) CheckCalendarDay(check, howToReceive->Day, heroOrPet);
}

void CheckCalendar(ConsistencyCheck& check) {
    check.Expect(Base::Daily.size() % DaysPerWeek == 0, {.Table = "Daily"}, "needs whole weeks");
    for (const HeroEntity& hero : Base::Hero) CheckCalendarReward(check, hero.Cost, {LootType::Hero, hero.Id});
    for (const PetEntity& pet : Base::Pet) CheckCalendarReward(check, pet.Cost, {LootType::Pet, pet.Id});
}

void CheckWheel(ConsistencyCheck& check) {
    int filledSectors = 0;
    float totalWeight = 0;
    for (const LuckyWheelEntity& prize : Base::LuckyWheel) {
        filledSectors += prize.Amount;  // the number of sectors with this prize
        totalWeight += prize.Rarity;
    }
    check.Expect(filledSectors == WheelSectors, {.Table = "LuckyWheel"},
                 "must fill " + std::to_string(WheelSectors) + " sectors");
    check.Expect(totalWeight > 0, {.Table = "LuckyWheel"}, "needs a prize with a weight");
}

void CheckMemberships(ConsistencyCheck& check) {
    for (const VipMemberEntity& membership : Base::NewVipMember)
        check.Expect(std::ranges::all_of(membership.Daily_Reward, &LootData::AsCurrency),
                     {.Table = "VipMember", .Column = "Daily_Reward", .Row = {{"Type", membership.Type}}},
                     "can only contain currencies");
}

void CheckIdleRewards(ConsistencyCheck& check) {
    for (const IdleRewardEntity& zone : Base::IdleReward) {
        // Does not contain rewards whose amount is still below 1, so players would never receive them.
        const std::vector<LootData> fullRewards = zone.GetAccumulatedRewards(float(zone.MaxTime));
        check.Expect(fullRewards.size() == zone.Rewards.size(),
                     {.Table = "IdleReward", .Column = "Reward1h", .Row = {{"ZoneID", zone.ZoneID}}},
                     "a reward stays below 1 even after MaxTime");
        check.Expect(zone.QuickClaimTime == IdleRewardEntity::MinutesPerQuickClaim,
                     {.Table = "IdleReward", .Column = "QuickClaimTime", .Row = {{"ZoneID", zone.ZoneID}}},
                     "must be " + std::to_string(IdleRewardEntity::MinutesPerQuickClaim));
    }
}
}  // namespace

void CheckDailyRewardTables(ConsistencyCheck& check) {
    CheckCalendar(check);
    CheckWheel(check);
    CheckMemberships(check);
    CheckIdleRewards(check);
}
