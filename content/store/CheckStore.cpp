// Checks rules for the tables of the shop that a single cell cannot show. CheckStoreTables() at the end lists all
// checks. CheckDailyRewards.cpp checks what players receive for free.
#include "content/check/ConsistencyCheck.h"
#include "content/store/BattlePass.h"
#include "content/store/BlackMarket.h"
#include "content/store/Money.h"
#include "content/store/Offer.h"

namespace {
bool CanBeSold(const LootData& item) { return item.AsCurrency() || item.AsEquipment() || item.AsFragment(); }

bool CanBeOffered(const NewBlackMarketEntity& row) { return row.Weight() != 0; }

bool CanBeOfferedForAd(const NewBlackMarketEntity& row) { return CanBeOffered(row) && row.CanCostAd(); }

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

// Players get the first pack for watching an ad. They pay for all others, so these need a product in the app store.
void CheckDiamondPacks(ConsistencyCheck& check) {
    for (int i = 1; i < Base::Gem.size(); i++) {
        const GemEntity& pack = Base::Gem[i];
        check.Expect(!pack.Product.empty(), {.Table = "Gem", .Column = "Product", .Row = {{"Id", pack.Id}}},
                     "only the first pack can be without a product");
    }
}

// How the shop advertises an offer.
struct Advertisement {
    int DiscountPercent;
    int ValueMultiple;  // value of the goods as a multiple of the price; "X2" in the shop
};

// Checks that the advertised value matches the advertised discount. For example, a discount of 50 percent means that
// the goods are worth 2 times the price.
void CheckAdvertisement(ConsistencyCheck& check, const Advertisement& advertisement, const ErrorLocation& location) {
    // The schema limits discounts to 99 percent.
    const long expectedMultiple = std::lround(100. / (100 - advertisement.DiscountPercent));
    check.Expect(
        advertisement.ValueMultiple == expectedMultiple, location,
        "a sale of " + std::to_string(advertisement.DiscountPercent) + "% is X" + std::to_string(expectedMultiple));
}

void CheckAdvertisements(ConsistencyCheck& check) {
    for (const OfferEntity& offer : Base::Offer)
        CheckAdvertisement(check, {.DiscountPercent = offer.Sale, .ValueMultiple = offer.XValue},
                           {.Table = "Offer", .Column = "XValue", .Row = {{"Type", offer.Type}}});
    for (const OfferBattlePassCharacterEntity& offer : Base::OfferBattlePassCharacterTable)
        CheckAdvertisement(check, {.DiscountPercent = offer.Sale, .ValueMultiple = offer.XValue},
                           {.Table = "BattlePassCharacter", .Column = "XValue", .Row = {{"Type", offer.Type}}});
    for (const ZonePackEntity& package : Base::ZonePackage)
        CheckAdvertisement(check, {.DiscountPercent = package.SalePercent, .ValueMultiple = package.SaleValue},
                           {.Table = "ZonePackage", .Column = "XValue", .Row = {{"Id", package.Id}}});
}

void CheckOfferDurations(ConsistencyCheck& check) {
    for (const OfferEntity& offer : Base::Offer)
        check.Expect(offer.Time != 0, {.Table = "Offer", .Column = "Time", .Row = {{"Type", offer.Type}}},
                     "must not be 0");
}
}  // namespace

void CheckStoreTables(ConsistencyCheck& check) {
    CheckBlackMarket(check);
    CheckDiamondPacks(check);
    CheckOfferDurations(check);
    CheckAdvertisements(check);
}
