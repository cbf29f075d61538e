// What the game sells for money, measured by the diamonds that the same money buys.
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
constexpr int CardDays = 30;

// At the rate of the largest heap of diamonds that costs no more.
double DiamondsFor(const std::string& product) {
    double price = double(Base::Product[product].Price), best = 0;
    for (auto& heap : Base::Gem) {
        if (heap.Product.empty()) continue;
        double cost = double(Base::Product[heap.Product].Price);
        if (cost <= price) best = std::max(best, heap.Quantity / cost);
    }
    return best * price;
}

// Of a hero or a pet, as the shop sells him; of one who is not for sale, as the cheapest who is.
template <class Rows>
double Friend(const Rows& rows, int64_t id) {
    double cheapest = 0;
    for (auto& row : rows) {
        if (!row.Cost || row.Cost->Type != ReceiveType::Purchase) continue;
        double worth = DiamondsFor(row.Cost->Product);
        if (row.Id == id) return worth;
        if (cheapest == 0 || worth < cheapest) cheapest = worth;
    }
    return cheapest;
}

double Worth(const CurrencyData& money) {
    auto& heap = Base::Gold[Base::Gold.size() - 1];
    std::map<CurrencyType, double> each{{CurrencyType::Diamond, 1},
                                        {CurrencyType::Coin, double(heap.Price) / heap.Quantity},
                                        {CurrencyType::SilverKey, Base::Chest[ChestType::Silver].Cost},
                                        {CurrencyType::GoldenKey, Base::Chest[ChestType::Royal].Cost},
                                        {CurrencyType::SuperKey, Base::Chest[ChestType::BannerS].Cost}};
    return each[money.Type] * double(money.Value);
}

// The tokens of an event count for nothing: whoever has no use for them is not cheated either.
double Worth(const std::vector<LootData>& goods) {
    constexpr double fragment = 1.5, petFragment = 4, epicGear = 600;
    double sum = 0;
    for (auto& loot : goods) {
        if (auto* money = loot.Currency()) sum += Worth(*money);
        if (auto* parts = loot.Fragment())
            sum +=
                double(parts->Amount) * (parts->Type == EquipmentType::Pet && !parts->Random ? petFragment : fragment);
        if (loot.Equipment()) sum += epicGear;
        if (loot.Type == LootType::Hero) sum += Friend(Base::Hero, loot.Number());
        if (loot.Type == LootType::Pet) sum += Friend(Base::Pet, loot.Number());
    }
    return sum;
}

template <class Steps>
double PremiumSide(const Steps& steps) {
    double sum = 0;
    for (auto& step : steps) sum += Worth(step.Premium);
    return sum;
}

// What an offer opens besides what it brings at once.
double Opened(OfferType offer) {
    double sum = 0;
    switch (offer) {
        case OfferType::BattlePass:
            return PremiumSide(Base::BattlePass);
        case OfferType::MemberVIP:
            return CardDays * Worth(Base::Offer[offer].Reward);
        case OfferType::GrowthPack_1:
            for (auto& rung : Base::GrowthPack) sum += Worth(rung.Premium5Items);
            return sum;
        case OfferType::GrowthPack_2:
            for (auto& rung : Base::GrowthPack) sum += Worth(rung.Premium10Items);
            return sum;
        default:
            return 0;
    }
}

void ExpectWorth(double worth, int times, const std::string& product) {
    EXPECT_GE(worth, times * DiamondsFor(product) * .999) << product << " is said to be worth X" << times;
}
}  // namespace

TEST(Prices, WhatIsSoldIsWorthWhatItSays) {
    LoadContent("assets/tables");
    for (auto& offer : Base::Offer) ExpectWorth(Worth(offer.Reward) + Opened(offer.Type), offer.XValue, offer.Product);
    for (auto& offer : Base::OfferBattlePassCharacterTable)
        ExpectWorth(Worth(offer.Reward) + PremiumSide(Base::BattlePassRovaza), offer.XValue, offer.Product);
    for (auto& pack : Base::ZonePackage) ExpectWorth(Worth(pack.Reward), pack.SaleValue, pack.Product);
    for (auto& card : Base::NewVipMember)
        ExpectWorth(Worth(card.Instant_Reward) + CardDays * Worth(card.Daily_Reward), 2, card.Product);
    double emptyBank = Base::PiggyBank[0].Diamond_Min;
    ExpectWorth(emptyBank, 1, Base::PiggyBank[0].Product);
    for (auto* packages : {&Base::HalloweenPackageTable, &Base::ChristmasExchange, &Base::DailyBossExchange,
                           &Base::TitanExchange, &Base::NewHeroModeExchange, &Base::PizzaPackageTable,
                           &Base::BingoPackageTable, &Base::WheelOfFortunePackageTable})
        for (auto& package : *packages)
            if (!package.Product.empty()) ExpectWorth(Worth(package.Reward), package.XValue, package.Product);
}
