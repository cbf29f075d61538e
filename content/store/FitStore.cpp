/*
 * Checks rules that span several rows or tables, such as whether a calendar day contains the hero
 * or pet that is obtained from it. CheckStoreTables() runs one function per area, and each passes
 * its conditions to the shared ConsistencyCheck together with the table and, where it applies, the
 * column and row at fault. The functions read the global tables directly, so these must be filled
 * before.
 */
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
constexpr int DaysAWeek = 7;
constexpr int PlacesOnTheWheel = 16;

// Whom the collection says to come on a day of the calendar, that day must bring.
void FitPromise(ConsistencyCheck& fit, const std::optional<ReceiveData>& cost, const LootData& promised) {
    // Heroes and pets without a cost, or with another way to receive them, have no calendar day to
    // check.
    if (!cost || cost->Type != ReceiveType::Daily) return;
    // Days count from 1 but the table's index from 0, so day 7 is the row with index 6.
    auto* day = Base::Daily.Find(cost->Day - 1);
    // A missing row fails the check too; testing `day` first avoids dereferencing null.
    fit.Expect(day && std::ranges::count(day->Rewards, promised) > 0, {"Daily", "Reward", {{"Index", cost->Day - 1}}},
               "day " + std::to_string(cost->Day) + " is promised to bring " + ToText(promised));
}

void FitCalendar(ConsistencyCheck& fit) {
    // 28 rows pass and 30 fail, as 30 % 7 is 2.
    fit.Expect(Base::Daily.size() % DaysAWeek == 0, "Daily", "needs whole weeks");
    for (auto& hero : Base::Hero) FitPromise(fit, hero.Cost, {LootType::Hero, hero.Id});
    for (auto& pet : Base::Pet) FitPromise(fit, pet.Cost, {LootType::Pet, pet.Id});
}

void FitBlackMarket(ConsistencyCheck& fit) {
    int offered = 0, forAds = 0;
    for (auto& row : Base::NewBlackMarket) {
        bool isGoods = row.Item.Currency() || row.Item.Equipment() || row.Item.Fragment();
        std::vector<ErrorLocation::Cell> place{{"ID", row.ID}};
        fit.Expect(isGoods, {"NewBlackMarket", "Item", place}, "must be a currency, gear or fragments");
        // Rows without a weight do not count toward the minimum below, but their item has already
        // been checked.
        if (row.ItemChange == 0) continue;
        offered++;
        // Adds 1 for true and 0 for false.
        forAds += row.ISADS;
    }
    fit.Expect(offered >= 3 && forAds > 0, "NewBlackMarket", "needs three rows with a weight, one of them for an ad");
}

void FitWheel(ConsistencyCheck& fit) {
    int places = 0;
    float weight = 0;
    for (auto& prize : Base::LuckyWheel) {
        // A prize can fill several places, so the amounts are added up instead of counting rows.
        places += prize.Amount;
        weight += prize.Rarity;
    }
    fit.Expect(places == PlacesOnTheWheel, "LuckyWheel", "must fill " + std::to_string(PlacesOnTheWheel) + " places");
    fit.Expect(weight > 0, "LuckyWheel", "needs a prize with a weight");
}

// The price before the cut and the "X2" stand side by side, and say the same.
void FitValue(ConsistencyCheck& fit, int sale, int xValue, const ErrorLocation& place) {
    // The literal 100. forces a floating-point division before rounding: a sale of 60 gives 2.5
    // and thus X3, where integers would give 2. `sale` must be below 100, or the divisor is 0.
    auto value = std::lround(100. / (100 - sale));
    fit.Expect(xValue == value, place, "a sale of " + std::to_string(sale) + "% is X" + std::to_string(value));
}

void FitSales(ConsistencyCheck& fit) {
    // Starts at 1 because the first pack may have no product.
    for (int i = 1; i < Base::Gem.size(); i++)
        fit.Expect(!Base::Gem[i].Product.empty(), {"Gem", "Product", {{"Id", Base::Gem[i].Id}}},
                   "only the first pack may lack it");
    for (auto& offer : Base::Offer)
        fit.Expect(offer.Time != 0, {"Offer", "Time", {{"Type", offer.Type}}}, "it is over when it opens");
    for (auto& offer : Base::Offer)
        FitValue(fit, offer.Sale, offer.XValue, {"Offer", "XValue", {{"Type", offer.Type}}});
    for (auto& offer : Base::OfferBattlePassCharacterTable)
        FitValue(fit, offer.Sale, offer.XValue, {"BattlePassCharacter", "XValue", {{"Type", offer.Type}}});
    for (auto& pack : Base::ZonePackage)
        FitValue(fit, pack.SalePercent, pack.SaleValue, {"ZonePackage", "XValue", {{"Id", pack.Id}}});
    // An empty list of daily rewards passes, since all_of is true for it.
    for (auto& card : Base::NewVipMember)
        fit.Expect(std::ranges::all_of(card.Daily_Reward, &LootData::Currency),
                   {"VipMember", "Daily_Reward", {{"Type", card.Type}}}, "can bring only currencies");
}

void FitIdleRewards(ConsistencyCheck& fit) {
    for (auto& zone : Base::IdleReward)
        fit.Expect(zone.GetRewardAfter(float(zone.MaxTime)).size() == zone.Rewards.size(),
                   {"IdleReward", "Reward1h", {{"ZoneID", zone.ZoneID}}}, "one of them never comes");
}
}  // namespace

void CheckStoreTables(ConsistencyCheck& fit) {
    FitCalendar(fit);
    FitBlackMarket(fit);
    FitWheel(fit);
    FitSales(fit);
    FitIdleRewards(fit);
}
