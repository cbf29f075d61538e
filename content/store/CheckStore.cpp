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

// Checks that the calendar contains a hero or pet on the day that its cost names.
void CheckCalendarReward(ConsistencyCheck& check, const std::optional<ReceiveData>& cost,
                         const LootData& expectedReward) {
    if (!cost || cost->Type != ReceiveType::Daily) return;
    auto* day = Base::Daily.Find(cost->Day - 1);
    check.Expect(day && std::ranges::count(day->Rewards, expectedReward) > 0,
                 {"Daily", "Reward", {{"Index", cost->Day - 1}}},
                 "day " + std::to_string(cost->Day) + " must contain " + ToText(expectedReward));
}

void CheckCalendar(ConsistencyCheck& check) {
    check.Expect(Base::Daily.size() % DaysPerWeek == 0, "Daily", "needs whole weeks");
    for (auto& hero : Base::Hero) CheckCalendarReward(check, hero.Cost, {LootType::Hero, hero.Id});
    for (auto& pet : Base::Pet) CheckCalendarReward(check, pet.Cost, {LootType::Pet, pet.Id});
}

void CheckBlackMarket(ConsistencyCheck& check) {
    constexpr int minOfferedCount = 3;
    int offeredCount = 0, adCount = 0;
    for (auto& row : Base::NewBlackMarket) {
        bool isAllowed = row.Item.AsCurrency() || row.Item.AsEquipment() || row.Item.AsFragment();
        std::vector<ErrorLocation::Cell> rowKey{{"ID", row.ID}};
        check.Expect(isAllowed, {"NewBlackMarket", "Item", rowKey}, "must be a currency, gear or fragments");
        if (row.ItemChange == 0) continue;
        offeredCount++;
        adCount += row.ISADS;
    }
    check.Expect(offeredCount >= minOfferedCount && adCount > 0, "NewBlackMarket",
                 "needs three rows with a weight, one of them for an ad");
}

void CheckWheel(ConsistencyCheck& check) {
    int sectorCount = 0;
    float weight = 0;
    for (auto& prize : Base::LuckyWheel) {
        sectorCount += prize.Amount;
        weight += prize.Rarity;
    }
    check.Expect(sectorCount == WheelSectors, "LuckyWheel", "must fill " + std::to_string(WheelSectors) + " places");
    check.Expect(weight > 0, "LuckyWheel", "needs a prize with a weight");
}

// Checks that an offer's value, such as "X2", matches its discount, because the shop shows both.
void CheckOfferValue(ConsistencyCheck& check, int sale, int xValue, const ErrorLocation& place) {
    auto value = std::lround(100. / (100 - sale));
    check.Expect(xValue == value, place, "a sale of " + std::to_string(sale) + "% is X" + std::to_string(value));
}

void CheckSales(ConsistencyCheck& check) {
    for (int i = 1; i < Base::Gem.size(); i++)
        check.Expect(!Base::Gem[i].Product.empty(), {"Gem", "Product", {{"Id", Base::Gem[i].Id}}},
                     "only the first pack can be without a product");
    for (auto& offer : Base::Offer)
        check.Expect(offer.Time != 0, {"Offer", "Time", {{"Type", offer.Type}}}, "must not be 0");
    for (auto& offer : Base::Offer)
        CheckOfferValue(check, offer.Sale, offer.XValue, {"Offer", "XValue", {{"Type", offer.Type}}});
    for (auto& offer : Base::OfferBattlePassCharacterTable)
        CheckOfferValue(check, offer.Sale, offer.XValue, {"BattlePassCharacter", "XValue", {{"Type", offer.Type}}});
    for (auto& pack : Base::ZonePackage)
        CheckOfferValue(check, pack.SalePercent, pack.SaleValue, {"ZonePackage", "XValue", {{"Id", pack.Id}}});
    for (auto& card : Base::NewVipMember)
        check.Expect(std::ranges::all_of(card.Daily_Reward, &LootData::AsCurrency),
                     {"VipMember", "Daily_Reward", {{"Type", card.Type}}}, "can only contain currencies");
}

void CheckIdleRewards(ConsistencyCheck& check) {
    for (auto& zone : Base::IdleReward)
        check.Expect(zone.GetAccumulatedRewards(float(zone.MaxTime)).size() == zone.Rewards.size(),
                     {"IdleReward", "Reward1h", {{"ZoneID", zone.ZoneID}}},
                     "a reward stays below 1 even after MaxTime");
}
}  // namespace

void CheckStoreTables(ConsistencyCheck& check) {
    CheckCalendar(check);
    CheckBlackMarket(check);
    CheckWheel(check);
    CheckSales(check);
    CheckIdleRewards(check);
}
