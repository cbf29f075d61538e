#include "content/Package.h"
#include "content/progression/Pet.h"
#include "content/store/BattlePass.h"
#include "content/store/Money.h"
#include "content/store/PiggyBank.h"
#include "content/store/Vip.h"
#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/Events.h"
#include "framework/UnbiasedTime.h"
#include "save/DatasaveManager.h"
#include "save/RecordList.h"
#include "save/RemoteConfig.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Titan.h"
#include "save/events/Wheel.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Offers.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/BattlePass.h"
#include "save/storage/CloudCopy.h"
#include "save/store/GrowthPacks.h"
#include "save/store/PiggyBank.h"
#include "save/store/PurchaseEvent.h"
#include "save/store/Purchases.h"
#include "save/store/ZonePacks.h"
#include "services/store/PurchaseService.h"
#include "services/store/StandInStore.h"
#include "tests/support/Profile.h"
#include "tests/support/Puppeteer.h"
#include "ui/shop/Checkout.h"

namespace {
const std::string Gems = ProductPrefix + "gem_1", Piggy = ProductPrefix + "piggybank_1";
uint64_t Diamonds() { return Save::User.Currency[CurrencyType::Diamond]; }

// How much the player has of what a reward brings.
int64_t Owned(const LootData& reward) {
    if (auto* currency = reward.Currency()) return int64_t(Save::User.Currency[currency->Type]);
    int64_t fragments = 0;
    for (auto [slot, amount] : Save::User.Fragment) fragments += amount;
    auto* hero = Save::Skin.Find(int(reward.Number()));
    auto* event = EventDefinition::FindByToken(reward.Type);
    switch (reward.Type) {
        case LootType::Fragment:
            return fragments;
        case LootType::Equipment:
            return int64_t(Save::Equipment.Dictionary.size());
        case LootType::Hero:
            return hero ? hero->Count : 0;
        case LootType::Pet:
            return Save::Pet.Find(int(reward.Number())) != nullptr;
        default:
            return event ? event->GetTokenCount() : 0;
    }
}

int64_t AmountIn(const LootData& reward) {
    if (auto* currency = reward.Currency()) return int64_t(currency->Value);
    if (auto* fragment = reward.Fragment()) return fragment->Amount;
    if (reward.Type == LootType::ExpBonusVIP) return 0;
    bool isOne = reward.Equipment() || reward.Type == LootType::Hero || reward.Type == LootType::Pet;
    return isOne ? 1 : reward.Number();
}

// Rewards that add to the same count.
bool AreAlike(const LootData& a, const LootData& b) {
    if (a.Type != b.Type) return false;
    if (a.Currency()) return a.Currency()->Type == b.Currency()->Type;
    return (a.Type != LootType::Hero && a.Type != LootType::Pet) || a == b;
}

// A product as the tables promise it, and where the records count it.
struct Promise {
    std::string Product;
    std::vector<LootData> Goods;
    std::function<int()> Bought;
    bool RemovesAds = true, IsCounted = true;
};

std::vector<Promise> AllPromises() {
    std::vector<Promise> all;
    auto add = [&](Promise promise) {
        if (!promise.Product.empty()) all.push_back(promise);
    };
    for (auto& row : Base::Gem)
        add({row.Product, {{CurrencyType::Diamond, 2 * uint64_t(row.Quantity)}}, [&row] {
                 return !Purchases::IsFirstGemPurchase(row.Product);
             }});
    for (auto& row : Base::Offer) {
        using enum OfferType;
        auto& growth = Save::GrowthPack;
        if (row.Type == MemberVIP) add({row.Product, row.Reward, [] { return Save::VipMember.Buy; }, false});
        else if (row.Type == GrowthPack_1)
            add({row.Product, row.Reward, [&] { return growth.IsUnlockPremium5Dollars; }, false});
        else if (row.Type == GrowthPack_2)
            add({row.Product, row.Reward, [&] { return growth.IsUnlockPremium10Dollars; }, false});
        else if (row.Type == BattlePass)
            add({row.Product, row.Reward, [] { return Save::BattlePassVaruziv.BoughtPremium; }});
        else
            add({row.Product, row.Reward, [&] { return Save::Offer.Dictionary[row.Type].Buy; }, true,
                 row.Type != Starter});
    }
    for (auto& row : Base::NewVipMember) {
        auto& cards = Save::NewVipMember;
        bool& isOwned = row.Type == VipMemberType::Normal ? cards.IsBoughtNormal : cards.IsBoughtPremium;
        add({row.Product, row.Instant_Reward, [&] { return isOwned; }, false});
    }
    for (auto& row : Base::ZonePackage)
        add({row.Product, row.Reward, [&] { return Save::ZonePack.Dictionary[row.Id].Buy; }, false});
    for (auto& row : Base::Hero) {
        std::string product = ProductPrefix + "hero_" + std::to_string(row.Id);  // also of one who is a prize by now
        if (Base::Product.Find(product))
            add({product, {{LootType::Hero, row.Id}}, [] { return Save::Hero.Skin == 0; }, false});
    }
    for (auto& row : Base::Pet)
        if (row.Cost) add({row.Cost->Product, {{LootType::Pet, row.Id}}, [] { return Save::Hero.Pet == -1; }, false});
    auto& bank = Base::PiggyBank[0];
    add({bank.Product,
         {{CurrencyType::Diamond, uint64_t(bank.Diamond_Max)}},
         [&] { return Save::PiggyBank.CurrentDiamond == bank.Diamond_Min; },
         false});
    for (auto& row : Base::OfferBattlePassCharacterTable)
        add({row.Product, row.Reward,
             [&] { return Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(row.Type); }});

    add({PurchaseProductKey::QuarloPlenthHalloween_premium, {}, [] { return Save::Halloween.BoughtPremium; }});
    add({PurchaseProductKey::QuarloPlenthChristmas_premium, {}, [] { return Save::Christmas.BoughtPremium; }});
    add({PurchaseProductKey::QuarloPlenthDailyboss_premium, {}, [] { return Save::DailyBoss.BoughtPremium; }});
    auto addPackages = [&](const PackageTable& table, int (*bought)(int), bool isCounted = true) {
        for (auto& row : table) add({row.Product, row.Reward, std::bind_front(bought, row.Id), true, isCounted});
    };
    addPackages(Base::HalloweenPackageTable, [](int id) { return Save::Halloween.GetExchange(id); });
    addPackages(
        Base::ChristmasExchange, [](int id) { return Save::Christmas.GetExchange(id); }, false);
    addPackages(Base::DailyBossExchange, [](int id) { return Save::DailyBoss.GetExchange(id); });
    addPackages(Base::TitanExchange, [](int id) { return Save::Titan.GetExchangeItem(id)->Claim; });
    addPackages(Base::NewHeroModeExchange,
                [](int id) { return Save::NewHeroMode.heroModeSave.GetExchangeItem(id)->Bought; });
    addPackages(Base::PizzaPackageTable, [](int id) { return Save::BattleFood.GetPackage(id)->Claim; });
    addPackages(Base::BingoPackageTable, [](int id) { return Save::PackageBingoSave.GetPackage(id)->Claim; });
    addPackages(Base::WheelOfFortunePackageTable,
                [](int id) { return Save::WheelOfFortunePackageSave.GetPackage(id)->Claim; });
    return all;
}
}  // namespace

class Store : public Profile {
protected:
    Store() {
        SetSimulatedStoreResult(SimulatedStoreResult::Buy);
        Connect(MakeStandInStore());
    }
    ~Store() { SetSimulatedStoreResult(SimulatedStoreResult::Ask); }

    void Connect(std::unique_ptr<IPurchase> store) {
        service = std::make_unique<PurchaseService>(std::move(store));
        service->OnInit(Game());
        On::LoadSuccess.Post();
    }
    Puppeteer& ConnectPuppeteer() {
        auto* store = new Puppeteer;
        Connect(std::unique_ptr<IPurchase>(store));
        return *store;
    }
    void Restart() {
        Start();
        Connect(MakeStandInStore());
    }
    void Pass(double seconds) {
        for (int step = 0; step < seconds * 60; step++) Step();
    }
    void Buy(const std::string& product) {
        ASSERT_TRUE(service->Purchase(product));
        Pass(1.1);
    }
    static void FillPiggyBank() {
        Save::PiggyBank.StartLoopTimePiggyBank();
        Save::PiggyBank.CurrentDiamond = Base::PiggyBank[0].Diamond_Max;
        DatasaveManager::WriteNow();
    }
    static void Become(const Records& records) {
        for (auto& record : GetAllRecords()) {
            record.Reset();
            record.Read(records.at(record.Name));
        }
        Preferences::Delete(FirstGemShop);
        Preferences::Delete("Purchases");
        DatasaveManager::Save();
        DatasaveManager::WriteNow();
    }

    std::unique_ptr<PurchaseService> service;
    std::vector<PurchaseStatus> failures;
    std::vector<PurchaseComplete> completions;
    Subscription failed = On::PurchaseFailed.Listen([this](auto& error) { failures.push_back(error.ErrorType); });
    Subscription completed = On::PurchaseCompleted.Listen([this](auto& paid) { completions.push_back(paid); });
};

TEST_F(Store, WhoRestoresHisProfileElsewhereHasHadHisFirstDiamonds) {
    Buy(ProductPrefix + "gem_0");
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    Preferences::Delete(FirstGemShop);
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    EXPECT_FALSE(Purchases::IsFirstGemPurchase(ProductPrefix + "gem_0"));
}

// A purchase makes four writes: ordered, paid at the store, granted, finished. Paid it is after the second. The
// products take turns in where the game is killed; with --gtest_repeat=3 each is killed in every write, and in none.
TEST_F(Store, KilledInAnyWriteEveryProductBringsWhatItsRowSaysOnce) {
    constexpr int FirstAfterPaying = 3, Last = 4, Turns = 3;
    static int repeats = 0;
    int turn = repeats++;
    FillPiggyBank();
    const Records fresh = Read();
    std::set<std::string> promised;
    for (const Promise& promise : AllPromises()) {
        SCOPED_TRACE(promise.Product);
        promised.insert(promise.Product);
        Become(fresh);
        std::vector<int64_t> expected;
        for (auto& reward : promise.Goods) {
            expected.push_back(Owned(reward));
            for (auto& other : promise.Goods) expected.back() += AreAlike(reward, other) ? AmountIn(other) : 0;
        }

        int write = FirstAfterPaying + turn++ % Turns;
        GoTo(UnbiasedTime::UtcNow());  // so that no minute ends among these writes, which would be one more
        Preferences::Delete("Store/Unseen");
        Preferences::Flush();
        if (write <= Last) Preferences::SimulateCrashInWrite(write);
        Buy(promise.Product);
        ASSERT_EQ(Preferences::HasSimulatedCrash(), write <= Last);
        PurchaseComplete notice = completions.back();
        Restart();

        EXPECT_TRUE(Checkout::HasUnseenPurchases()) << "he still has to be shown what he has got";
        for (size_t i = 0; i < expected.size(); i++)
            EXPECT_EQ(Owned(promise.Goods[i]), expected[i]) << ToText(promise.Goods[i]);
        EXPECT_EQ(Save::General.Ads, !promise.RemovesAds);
        EXPECT_FLOAT_EQ(Save::PurchaseEventSave.MoneyPurchased,
                        promise.IsCounted ? Base::Product[promise.Product].Price : 0);
        EXPECT_EQ(promise.Bought(), 1);
        EXPECT_FALSE(Purchases::IsOrderPending(promise.Product));

        Records granted = Read();
        Puppeteer& again = ConnectPuppeteer();
        again.Game->PurchaseCompleted(notice);
        EXPECT_EQ(ChangedSince(granted), std::set<std::string>());
        EXPECT_EQ(again.Finished.size(), 1u);
        Connect(MakeStandInStore());
    }
    EXPECT_EQ(int(promised.size()), Base::Product.size());
}

// Whoever pays late is shown goods, or told what they unlock.
TEST_F(Store, NoProductArrivesUnseen) {
    for (const ProductEntity& product : Base::Product) {
        auto process = PurchaseProcessFactory::CreateReward(product.Id);
        ASSERT_TRUE(process) << product.Id;
        EXPECT_FALSE(process->Reward.empty() && process->Extras.empty() && process->Unlocked.empty()) << product.Id;
    }
}

TEST_F(Store, KilledBeforeTheStoreHasTheMoneyNothingIsOwed) {
    uint64_t before = Diamonds();
    for (int write : {1, 2}) {
        Preferences::SimulateCrashInWrite(write);
        Buy(Gems);
        Restart();
        EXPECT_EQ(Diamonds(), before);
        EXPECT_FALSE(Purchases::IsOrderPending(Gems));
    }
}

TEST_F(Store, WhatIsPaidIsGrantedAndReportedOnceThoughTheGameDiedOverIt) {
    uint64_t before = Diamonds();
    Preferences::SimulateCrashInWrite(3);
    Buy(Gems);
    completions.clear();
    for (int start = 0; start < 2; start++) {
        Restart();
        ASSERT_EQ(completions.size(), 1u);
    }
    EXPECT_EQ(completions[0].ProductId, Gems);
    EXPECT_EQ(Diamonds(), before + 1000);
    EXPECT_FALSE(Purchases::IsOrderPending(Gems));
}

TEST_F(Store, WhatAnAccountHasOrderedStaysOpenAtTheStoreUntilItIsBack) {
    Puppeteer& store = ConnectPuppeteer();
    uint64_t before = Diamonds();
    Save::General.SetPlayer("ada");
    store.Game->PurchaseProcessing(Gems, "hers");
    Save::General.LeaveAccount();
    store.Paid = {{Gems, ReceiptOf(Gems, "7", "hers")}};
    store.RestorePurchases();
    EXPECT_EQ(Diamonds(), before);
    Save::General.SetPlayer("brother");
    service->OnUpdate();
    EXPECT_EQ(Diamonds(), before);
    EXPECT_TRUE(store.Finished.empty());

    Save::General.SetPlayer("ada");
    service->OnUpdate();
    EXPECT_EQ(Diamonds(), before + 1000);
    EXPECT_EQ(store.Finished, std::vector<std::string>{"7"});
}

TEST_F(Store, AnOrderThatTheStoreNoLongerKnowsIsOver) {
    ConnectPuppeteer().Game->PurchaseProcessing(Gems, "given back");
    Start();
    ConnectPuppeteer().Game->PurchaseInitialized({InitializationStatus::Ready});
    EXPECT_FALSE(Purchases::IsOrderPending(Gems));
}

TEST_F(Store, WhatWasGrantedBeforeIsNoLongerOrderedOnceTheStoreRepeatsItself) {
    Puppeteer& store = ConnectPuppeteer();
    store.Game->PurchaseCompleted({Gems, ReceiptOf(Gems)});
    Start();
    Puppeteer& again = ConnectPuppeteer();
    again.Game->PurchaseInitialized({InitializationStatus::Ready, {"first"}});
    again.Game->PurchaseProcessing(Piggy, "second");
    again.Game->PurchaseCompleted({Gems, ReceiptOf(Gems)});
    EXPECT_FALSE(Purchases::IsOrderPending(Gems));
    EXPECT_TRUE(Purchases::IsOrderPending(Piggy));

    again.Game->PurchaseFailed({Piggy, PurchaseStatus::UserCancelled, "second"});
    again.Game->PurchaseProcessing(Gems, "third");
    again.Game->PurchaseCompleted({Gems, ReceiptOf(Gems)});
    EXPECT_TRUE(Purchases::IsOrderPending(Gems)) << "he is buying another pack";
}

TEST_F(Store, ASpoiledSignInTheBookCostsOnePaymentAndTheWholeTextIsKept) {
    const std::string book = "Purchases";
    for (int order = 0; order < 4; order++) Purchases::Grant({std::to_string(order), Gems});
    const std::string whole = Preferences::GetText(book);
    for (size_t at = 0; at < whole.size(); at += 3) {
        SCOPED_TRACE("sign " + std::to_string(at));
        std::string spoiled = whole;
        spoiled[at] = '"';
        Preferences::Set(book, spoiled);
        Purchases::BeginOrder(Piggy, "next");
        EXPECT_GE(Purchases::GetGrantedPayments().size(), 3u);
        EXPECT_TRUE(Purchases::IsOrderPending(Piggy));
        bool isAllThere = Purchases::GetGrantedPayments().size() == 4;
        EXPECT_TRUE(isAllThere || IsKeptAside(book, spoiled));
    }
}

TEST_F(Store, APiggyBankThatIsGivenBeforeItOpensHoldsItsLeast) {
    uint64_t before = Diamonds();
    Purchases::Grant({"gift", Piggy});
    EXPECT_EQ(Diamonds(), before + uint64_t(Base::PiggyBank[0].Diamond_Min));
}

TEST_F(Store, OnlyTheFirstDiamondsComeTwice) {
    uint64_t before = Diamonds();
    Buy(ProductPrefix + "offer_4");
    Buy(Gems);
    Buy(Gems);
    EXPECT_EQ(Diamonds(), before + 1000 + 500);
}

// The big pack showed them twice until he ordered it, and the small one did again once that had come to nothing.
TEST_F(Store, EachPackBringsTheDiamondsThatItShowedWhenHeOrderedIt) {
    const std::string big = ProductPrefix + "gem_5", small = ProductPrefix + "gem_0";
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    Purchases::BeginOrder(big, "unanswered");
    Purchases::BeginOrder(small, "plain");
    Purchases::EndOrder("unanswered");
    Purchases::BeginOrder(small, "doubled");
    uint64_t before = Diamonds();
    Purchases::Grant({"plain", small, "plain"});
    uint64_t once = Diamonds() - before;
    Purchases::Grant({"doubled", small, "doubled"});
    EXPECT_EQ(Diamonds() - before, 3 * once);
    EXPECT_FALSE(Purchases::IsFirstGemPurchase(small));
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    EXPECT_EQ(Diamonds() - before, 3 * once) << "given again";
}

TEST_F(Store, DiamondsThatWereOrderedAsHisFirstComeTwiceThoughAnotherProgressIsTakenBack) {
    uint64_t before = Diamonds();
    for (const char* order : {"unanswered", "asked again"}) Purchases::BeginOrder(Gems, order);
    Save::General.HasBoughtGems = true;
    for (const char* order : {"unanswered", "asked again"}) Purchases::Grant({order, Gems, order});
    EXPECT_EQ(Diamonds(), before + 2 * 1000);
}

TEST_F(Store, HoweverItAnswersThePlayerGetsWhatHePaidFor) {
    using enum PurchaseStatus;
    const struct {
        SimulatedStoreResult Ending;
        std::vector<PurchaseStatus> Failures;
        size_t Packs;
    } cases[] = {
        {SimulatedStoreResult::Cancel, {UserCancelled}, 0},
        {SimulatedStoreResult::Fail, {PaymentDeclined}, 0},
        {SimulatedStoreResult::Forged, {PaymentDeclined}, 0},
        {SimulatedStoreResult::Silent, {Unknown}, 0},
        {SimulatedStoreResult::Late, {Unknown}, 1},
        {SimulatedStoreResult::Twice, {}, 1},
        {SimulatedStoreResult::Pending, {ExistingPurchasePending}, 1},
    };
    Buy(Gems);
    for (auto& [ending, expected, packs] : cases) {
        SCOPED_TRACE(int(ending));
        uint64_t before = Diamonds();
        failures.clear();
        completions.clear();
        SetSimulatedStoreResult(ending);
        Buy(Gems);
        Pass(31);
        SetSimulatedStoreResult(SimulatedStoreResult::Buy);
        Step();
        EXPECT_EQ(failures, expected);
        EXPECT_EQ(completions.size(), packs);
        EXPECT_EQ(Diamonds(), before + 500 * packs);
        EXPECT_FALSE(service->IsBusy());
    }
}

TEST_F(Store, OnlyTheAnswerToHisLastOrderEndsTheWait) {
    Puppeteer& store = ConnectPuppeteer();
    store.Sold = {{Gems}};
    ASSERT_TRUE(service->Purchase(Gems));
    Pass(PurchaseService::StoreTimeout + 1);
    ASSERT_TRUE(service->Purchase(Gems));
    failures.clear();
    for (int order : {0, 1}) {
        EXPECT_TRUE(service->IsBusy());
        EXPECT_TRUE(failures.empty());
        store.Game->PurchaseFailed({Gems, PurchaseStatus::PaymentDeclined, store.Orders[order]});
    }
    EXPECT_FALSE(service->IsBusy());
    EXPECT_EQ(failures.size(), 1u);

    ASSERT_TRUE(service->Purchase(Gems));
    store.Game->PurchaseCompleted({Gems, "a receipt that names no order"});
    EXPECT_FALSE(service->IsBusy());
}

TEST_F(Store, BadNoticesBringNothingAndAnUnknownProductStaysOpen) {
    Puppeteer& store = ConnectPuppeteer();
    Records before = Read();
    long rewarded = On::PurchaseRewarded.Posts;
    std::string unknown = ProductPrefix + "hero_3";
    store.Game->PurchaseCompleted({Gems, ""});
    store.Game->PurchaseCompleted({Gems, ReceiptOf(Piggy)});
    store.Game->PurchaseCompleted({unknown, ReceiptOf(unknown)});
    EXPECT_EQ(failures.size(), 3u);
    EXPECT_EQ(On::PurchaseRewarded.Posts, rewarded);
    EXPECT_EQ(ChangedSince(before), std::set<std::string>());
    EXPECT_TRUE(store.Finished.empty());
}

// He orders the hero pack twice, and another hero has come onto the banner in between. For each order that is paid he
// gets whom he was shown then, once.
TEST_F(Store, WhoOrdersTwiceGetsWhatHeWasShownForWhatHePays) {
    using enum PurchaseStatus;
    enum { First, Second };
    constexpr int HeroOfFirst = 13, HeroOfSecond = 14;
    struct Answer {
        int Order;
        std::optional<PurchaseStatus> Failure;  // else it is paid
    };
    const struct {
        const char* Name;
        std::optional<std::vector<int>> Unfinished;  // so the store says after a crash
        std::vector<Answer> Answers;
        std::set<int> Heroes;
    } cases[] = {
        {"the first is never answered", {}, {{Second}}, {HeroOfSecond}},
        {"the store has the first", {}, {{Second, ExistingPurchasePending}, {First}}, {HeroOfFirst}},
        {"the first is paid at last", {}, {{First}, {Second, ExistingPurchasePending}}, {HeroOfFirst}},
        {"the second is cancelled", {}, {{Second, UserCancelled}, {First}}, {HeroOfFirst}},
        {"both are paid", {}, {{Second}, {First}}, {HeroOfFirst, HeroOfSecond}},
        {"a crash, the store has the first", {{First}}, {{First}}, {HeroOfFirst}},
        {"a crash, the store has the second", {{Second}}, {{Second}}, {HeroOfSecond}},
        {"a crash, the store has both", {{First, Second}}, {{First}, {Second}}, {HeroOfFirst, HeroOfSecond}},
        {"a crash, the store has forgotten both", std::vector<int>(), {{First}}, {HeroOfFirst}},
    };
    const std::string pack = ProductPrefix + "new_hero_6";
    const Records fresh = Read();
    for (auto& [name, unfinished, answers, heroes] : cases) {
        SCOPED_TRACE(name);
        Become(fresh);
        Puppeteer* store = &ConnectPuppeteer();
        store->Sold = {{pack}};
        for (int hero : {HeroOfFirst, HeroOfSecond}) {
            Save::RemoteConfig.Configs["fixed_hero_banner_s"] = std::to_string(hero);
            Save::NewHeroMode.Fix();
            Save::MarkChanged();
            ASSERT_TRUE(service->Purchase(pack));
            Pass(PurchaseService::StoreTimeout + 1);
        }
        const std::vector<std::string> orders = store->Orders;
        if (unfinished) {
            Start();
            store = &ConnectPuppeteer();
            PurchaseInitialize start{InitializationStatus::Ready};
            for (int order : *unfinished) start.Unfinished.push_back(orders[order]);
            store->Game->PurchaseInitialized(start);
        }
        for (bool isRepeated : {false, true})
            for (auto& [order, failure] : answers) {
                const std::string& id = orders[order];
                if (!failure) store->Game->PurchaseCompleted({pack, ReceiptOf(pack, "transaction of " + id, id)});
                else if (!isRepeated) store->Game->PurchaseFailed({pack, *failure, id});
            }
        for (int hero : {HeroOfFirst, HeroOfSecond}) {
            auto* skin = Save::Skin.Find(hero);
            EXPECT_EQ(skin ? skin->Count : 0, int(heroes.count(hero))) << hero;
        }
    }
}

// Whatever happens until he has paid, it is no less than he saw in it, as he ordered or as it breaks.
TEST_F(Store, ThePiggyBankPaysWhatHeSawInIt) {
    Save::PiggyBank.StartLoopTimePiggyBank();
    for (int zone = 0; zone < 5; zone++) Save::User.CompleteZone(zone);
    const UserDataCloud emptier = DatasaveManager::NewUserDataCloud();
    Save::PiggyBank.CurrentDiamond += 100;
    const Records fresh = Read();
    const int seen = Save::PiggyBank.CurrentDiamond, perBattle = Base::PiggyBank[0].Diamond_Win;
    const struct {
        const char* Name;
        std::function<void()> Pass;
        int Diamonds;
    } cases[] = {
        {"nothing", [] {}, seen},
        {"a battle is won", [] { Save::PiggyBank.PlusDiamondWin(); }, seen + perBattle},
        {"an older copy comes back, and a battle is won",
         [&] {
             ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(emptier));
             Save::PiggyBank.PlusDiamondWin();
         },
         seen},
        {"its cycle ends",
         [] {
             Clock::AdvanceSimulation(30 * 86400);
             Save::PiggyBank.CheckReset();
         },
         seen},
        {"he breaks it for a gift code", [] { Purchases::Grant(Payment::MakeGift("code", Piggy)); }, seen},
    };
    for (auto& [name, pass, diamonds] : cases) {
        SCOPED_TRACE(name);
        Become(fresh);
        Purchases::BeginOrder(Piggy, "order");
        pass();
        uint64_t before = Diamonds();
        Purchases::Grant({"paid", Piggy, "order"});
        EXPECT_EQ(Diamonds(), before + uint64_t(diamonds));
        EXPECT_EQ(Save::PiggyBank.CurrentDiamond, Base::PiggyBank[0].Diamond_Min);
    }
}

TEST_F(Store, ThePiggyBankOutlastsItsCycleWhileItIsPaidFor) {
    FillPiggyBank();
    uint64_t before = Diamonds();
    SetSimulatedStoreResult(SimulatedStoreResult::Late);
    Buy(Piggy);
    Clock::AdvanceSimulation(30 * 86400);
    Save::PiggyBank.CheckReset();
    Pass(31);
    EXPECT_EQ(Diamonds(), before + uint64_t(Base::PiggyBank[0].Diamond_Max));

    FillPiggyBank();
    SetSimulatedStoreResult(SimulatedStoreResult::Cancel);
    Buy(Piggy);
    Clock::AdvanceSimulation(30 * 86400);
    Save::PiggyBank.CheckReset();
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, Base::PiggyBank[0].Diamond_Min);
}

TEST_F(Store, PricesAreTheStoresAndElseTheCatalogues) {
    PurchaseService notReady;
    EXPECT_FALSE(notReady.Purchase(Gems));
    EXPECT_EQ(notReady.GetPriceString(Gems), "4.99$");
    EXPECT_EQ(notReady.GetProductData("nothing").Id, "");
    EXPECT_EQ(PurchaseService::GetPrice(Gems, 50), "$9.98");

    const struct {
        StoreProduct Sold;
        std::string Sign;
        double Price;
    } cases[] = {{{Gems, 119000, "VND"}, "₫", 119000},
                 {{Gems, 179, "THB"}, "฿", 179},
                 {{Gems, 5.5, "CHF"}, "CHF", 5.5},
                 {{Gems, 0, ""}, "$", 4.99}};
    Puppeteer& store = ConnectPuppeteer();
    for (auto& [sold, sign, price] : cases) {
        store.Sold = {sold};
        EXPECT_EQ(service->GetCurrencyCode(Gems), sign);
        EXPECT_EQ(service->GetPriceDecimal(Gems), price);
    }
    EXPECT_FALSE(service->Purchase(Piggy)) << "this store does not sell it";
}
