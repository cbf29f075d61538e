// Checks rules for the tables of the shop and the daily rewards that a single cell cannot show. CheckStoreTables()
// at the end lists all checks.
#include "content/battle/Hero.h"
#include "content/check/ConsistencyCheck.h"
#include "content/progression/Pet.h"
#include "content/store/BattlePass.h"
#include "content/store/BlackMarket.h"
#include "content/store/Daily.h"
#include "content/store/IdleReward.h"
#include "content/store/LuckyWheel.h"
#include "content/store/Money.h"
#include "content/store/Offer.h"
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

bool CanBeSold(const LootData& item) { return item.AsCurrency() || item.AsEquipment() || item.AsFragment(); }

bool CanBeOffered(const NewBlackMarketEntity& row) { return row.ItemChange != 0; }

bool CanBeOfferedForAd(const NewBlackMarketEntity& row) { return CanBeOffered(row) && row.ISADS; }

void CheckBlackMarket(ConsistencyCheck& check) {
    for (const NewBlackMarketEntity& row : Base::NewBlackMarket)
        check.Expect(CanBeSold(row.Item), {.Table = "NewBlackMarket", .Column = "Item", .Row = {{"ID", row.ID}}},
                     "must be a currency, gear or fragments");
    constexpr int minOfferedCount = 3;
    const auto offeredCount = std::ranges::count_if(Base::NewBlackMarket, CanBeOffered);
    const bool hasItemForAd = std::ranges::any_of(Base::NewBlackMarket, CanBeOfferedForAd);
    check.Expect(offeredCount >= minOfferedCount && hasItemForAd, {.Table = "NewBlackMarket"},
                 "needs " + std::to_string(minOfferedCount) + " rows with a weight, one of them for an ad");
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

void CheckDiamondPacks(ConsistencyCheck& check) {
    for (int i = 1; i < Base::Gem.size(); i++) {
        const GemEntity& pack = Base::Gem[i];
        check.Expect(!pack.Product.empty(), {.Table = "Gem", .Column = "Product", .Row = {{"Id", pack.Id}}},
                     "only the first pack can be without a product");
    }
}

// How a shop advertises an offer. For example, a discount of 50 percent means that the goods are worth 2 times the
// price.
struct Advertisement {
    int DiscountPercent;
    int ValueMultiple;  // value of the goods as a multiple of the price; "X2" in the shop
};

// Checks that the advertised value matches the advertised discount. `offerRow` identifies the row of the offer in
// `table`.
// Example: an offer with a discount of 50 percent must be advertised as "X2".
void CheckAdvertisement(ConsistencyCheck& check, const Advertisement& advertisement, const std::string& table,
                        const ErrorLocation::Cell& offerRow) {
    // The schema limits discounts to 99 percent.
    const long expectedMultiple = std::lround(100. / (100 - advertisement.DiscountPercent));
    check.Expect(
        advertisement.ValueMultiple == expectedMultiple, {.Table = table, .Column = "XValue", .Row = {offerRow}},
        "a sale of " + std::to_string(advertisement.DiscountPercent) + "% is X" + std::to_string(expectedMultiple));
}

void CheckOfferDurations(ConsistencyCheck& check) {
    for (const OfferEntity& offer : Base::Offer)
        check.Expect(offer.Time != 0, {.Table = "Offer", .Column = "Time", .Row = {{"Type", offer.Type}}},
                     "must not be 0");
}

void CheckAdvertisements(ConsistencyCheck& check) {
    for (const OfferEntity& offer : Base::Offer)
        CheckAdvertisement(check, {.DiscountPercent = offer.Sale, .ValueMultiple = offer.XValue}, "Offer",
                           {"Type", offer.Type});
    for (const OfferBattlePassCharacterEntity& offer : Base::OfferBattlePassCharacterTable)
        CheckAdvertisement(check, {.DiscountPercent = offer.Sale, .ValueMultiple = offer.XValue}, "BattlePassCharacter",
                           {"Type", offer.Type});
    for (const ZonePackEntity& package : Base::ZonePackage)
        CheckAdvertisement(check, {.DiscountPercent = package.SalePercent, .ValueMultiple = package.SaleValue},
                           "ZonePackage", {"Id", package.Id});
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
    }
}
}  // namespace

void CheckStoreTables(ConsistencyCheck& check) {
    CheckCalendar(check);
    CheckBlackMarket(check);
    CheckWheel(check);
    CheckDiamondPacks(check);
    CheckOfferDurations(check);
    CheckAdvertisements(check);
    CheckMemberships(check);
    CheckIdleRewards(check);
}
