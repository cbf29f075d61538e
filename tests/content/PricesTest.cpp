// Checks that everything that is sold for money has the advertised value. Values are measured in diamonds.
#include <gtest/gtest.h>

#include "content/Content.h"
#include "content/battle/Hero.h"
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "content/events/Bingo.h"
#include "content/events/NewHero.h"
#include "content/events/Wheel.h"
#include "content/progression/Chest.h"
#include "content/progression/Pet.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/Halloween.h"
#include "content/seasonal/Pizza.h"
#include "content/store/BattlePass.h"
#include "content/store/Money.h"
#include "content/store/Offer.h"
#include "content/store/PiggyBank.h"
#include "content/store/Product.h"
#include "content/store/Vip.h"

namespace {
// The number of days for which the daily rewards of cards and of MemberVIP are counted.
constexpr int CardDays = 30;

// Returns how many diamonds players could buy for the product's price, at the best rate of all diamond packs up to that
// price.
double GetDiamondsForPriceOf(const std::string& product) {
    // Suppose that packs offer 100 diamonds for 1 and 1200 for 10. For a product that costs 10,
    // the best rate is 120 and the result 1200. For one that costs 5, the larger pack is too
    // expensive, so the result is 100 * 5 = 500. Without any pack up to the price, the result is
    // 0.
    double price = double(Base::Product[product].Price), best = 0;
    for (auto& pack : Base::Gem) {
        if (pack.Product.empty()) continue;
        double cost = double(Base::Product[pack.Product].Price);
        if (cost <= price) best = std::max(best, pack.Quantity / cost);
    }
    return best * price;
}

// Returns the value of a hero or pet. If it is not for sale, returns the value of the cheapest hero or pet that is.
template <class Rows>
double GetHeroOrPetValue(const Rows& rows, int64_t id) {
    // 0 means that no row with a price has been found yet, and it is also the result if there is
    // none.
    double cheapest = 0;
    for (auto& row : rows) {
        // Only rows that are bought with money have a price to derive a value from. Heroes and
        // pets with another cost, or none, get the cheapest value.
        if (!row.Cost || row.Cost->Type != ReceiveType::Purchase) continue;
        double value = GetDiamondsForPriceOf(row.Cost->Product);
        if (row.Id == id) return value;
        if (cheapest == 0 || value < cheapest) cheapest = value;
    }
    return cheapest;
}

double GetValue(const CurrencyData& currency) {
    // The last pack sets the value of a coin: if it sold 50000 coins for 500 diamonds, 1000 coins
    // would be worth 10. Converting the price to double keeps the division from being cut to 0.
    auto& pack = Base::Gold[Base::Gold.size() - 1];
    std::map<CurrencyType, double> diamondValues{{CurrencyType::Diamond, 1},
                                                 {CurrencyType::Coin, double(pack.Price) / pack.Quantity},
                                                 {CurrencyType::SilverKey, Base::Chest[ChestType::Silver].Cost},
                                                 {CurrencyType::GoldenKey, Base::Chest[ChestType::Royal].Cost},
                                                 {CurrencyType::SuperKey, Base::Chest[ChestType::BannerS].Cost}};
    // A currency that is not in the map is added with the value 0, so it contributes nothing to
    // the sum.
    return diamondValues[currency.Type] * double(currency.Value);
}

// Ignores the tokens of events, because not every player needs them.
double GetValue(const std::vector<LootData>& goods) {
    // Values in diamonds for goods without a price of their own. Each piece of equipment counts as
    // epicGear, whatever its rarity. The higher value for pets applies only to fragments that name
    // the pet type, because random ones have no fixed type.
    constexpr double fragment = 1.5, petFragment = 4, epicGear = 600;
    double sum = 0;
    for (auto& loot : goods) {
        if (auto* currency = loot.AsCurrency()) sum += GetValue(*currency);
        if (auto* parts = loot.AsFragment())
            sum +=
                double(parts->Amount) * (parts->Type == EquipmentType::Pet && !parts->Random ? petFragment : fragment);
        if (loot.AsEquipment()) sum += epicGear;
        if (loot.Type == LootType::Hero) sum += GetHeroOrPetValue(Base::Hero, loot.GetIdOrAmount());
        if (loot.Type == LootType::Pet) sum += GetHeroOrPetValue(Base::Pet, loot.GetIdOrAmount());
    }
    return sum;
}

// Works for every pass whose steps have a list named Premium. Free rewards are left out, because
// players get them without paying.
template <class Steps>
double GetPremiumValue(const Steps& steps) {
    double sum = 0;
    for (auto& step : steps) sum += GetValue(step.Premium);
    return sum;
}

// Returns the value of later rewards that an offer unlocks, without its immediate rewards.
double GetUnlockedValue(OfferType offer) {
    double sum = 0;
    switch (offer) {
        case OfferType::BattlePass:
            return GetPremiumValue(Base::BattlePass);
        case OfferType::MemberVIP:
            // The offer's reward is paid again on each day. The caller adds the immediate reward,
            // so the total is 31 times the reward.
            return CardDays * GetValue(Base::Offer[offer].Reward);
        // Both growth packs use the same steps but unlock different lists of them.
        case OfferType::GrowthPack_1:
            for (auto& step : Base::GrowthPack) sum += GetValue(step.Premium5Items);
            return sum;
        case OfferType::GrowthPack_2:
            for (auto& step : Base::GrowthPack) sum += GetValue(step.Premium10Items);
            return sum;
        default:
            return 0;
    }
}

void ExpectValue(double value, int times, const std::string& product) {
    // The factor tolerates rounded prices and amounts: X2 at a price worth 1200 diamonds requires
    // 2397.6 instead of 2400.
    EXPECT_GE(value, times * GetDiamondsForPriceOf(product) * .999) << product << " is advertised as X" << times;
}
}  // namespace

TEST(Prices, ProductsHaveTheAdvertisedValue) {
    // Earlier tests may have left other tables in Base.
    LoadContent("assets/tables");
    for (auto& offer : Base::Offer)
        ExpectValue(GetValue(offer.Reward) + GetUnlockedValue(offer.Type), offer.XValue, offer.Product);
    for (auto& offer : Base::OfferBattlePassCharacterTable)
        ExpectValue(GetValue(offer.Reward) + GetPremiumValue(Base::BattlePassRovaza), offer.XValue, offer.Product);
    for (auto& pack : Base::ZonePackage) ExpectValue(GetValue(pack.Reward), pack.SaleValue, pack.Product);
    // The table of cards is held to a fixed X2, which counts the instant reward once and the daily
    // one for 30 days.
    for (auto& card : Base::NewVipMember)
        ExpectValue(GetValue(card.Instant_Reward) + CardDays * GetValue(card.Daily_Reward), 2, card.Product);
    // A bank that has just been started must already be worth its price, so the smallest content
    // is compared.
    double emptyBank = Base::PiggyBank[0].Diamond_Min;
    ExpectValue(emptyBank, 1, Base::PiggyBank[0].Product);
    // The tables have the same type, so one loop can visit them through pointers. A table for a
    // new event must be added here and in the test below. Packages without a product are not sold
    // for money.
    for (auto* packages : {&Base::HalloweenPackageTable, &Base::ChristmasExchange, &Base::DailyBossExchange,
                           &Base::TitanExchange, &Base::NewHeroModeExchange, &Base::PizzaPackageTable,
                           &Base::BingoPackageTable, &Base::WheelOfFortunePackageTable})
        for (auto& package : *packages)
            if (!package.Product.empty()) ExpectValue(GetValue(package.Reward), package.XValue, package.Product);
}

// Otherwise, players who have bought the more expensive diamonds would feel cheated.
TEST(Prices, DiamondsCostLessThanTwiceAsMuchInOneOfferAsInAnother) {
    LoadContent("assets/tables");
    auto expectSimilarPrice = [](double diamondCount, const std::string& product) {
        // If the price usually buys 1200 diamonds, the count must lie above 600 and below 2400. A
        // package without any diamonds therefore fails too.
        const double usualCount = GetDiamondsForPriceOf(product);
        EXPECT_GT(diamondCount, usualCount / 2) << product;
        EXPECT_LT(diamondCount, usualCount * 2) << product;
    };
    // Counts diamonds alone, unlike GetValue, because other goods in a package would hide a poor
    // rate.
    auto countDiamonds = [](const std::vector<LootData>& goods) {
        double count = 0;
        for (auto& loot : goods)
            if (auto* currency = loot.AsCurrency(); currency && currency->Type == CurrencyType::Diamond)
                count += double(currency->Value);
        return count;
    };
    for (auto& pack : Base::ZonePackage) expectSimilarPrice(countDiamonds(pack.Reward), pack.Product);
    for (auto* packages : {&Base::HalloweenPackageTable, &Base::ChristmasExchange, &Base::DailyBossExchange,
                           &Base::TitanExchange, &Base::NewHeroModeExchange, &Base::PizzaPackageTable,
                           &Base::BingoPackageTable, &Base::WheelOfFortunePackageTable})
        for (auto& package : *packages)
            if (!package.Product.empty()) expectSimilarPrice(countDiamonds(package.Reward), package.Product);
    const OfferEntity& supreme = Base::Offer[OfferType::Supreme];
    expectSimilarPrice(countDiamonds(supreme.Reward), supreme.Product);
    const PiggyBankEntity& piggyBank = Base::PiggyBank[0];
    // The price stays the same while the bank fills, so both the smallest and the largest content
    // have to stay within the limits.
    expectSimilarPrice(piggyBank.Diamond_Min, piggyBank.Product);
    expectSimilarPrice(piggyBank.Diamond_Max, piggyBank.Product);
}
