/*
 * Takes purchases from the order to the granted goods and checks that crashes, late or repeated
 * reports, restored saves and account changes neither lose a payment nor grant it twice. The
 * fixture connects a PurchaseService either to a simulated store, which answers by itself as time
 * advances, or to a FakeStore, through which a test sends each reply. Its subscriptions collect
 * the failures and completions that the service posts. Tests then compare diamonds, owned goods or
 * whole records with a state they noted earlier, often after starting the game again with a new
 * store connection.
 */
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
#include "services/store/SimulatedStore.h"
#include "tests/support/FakeStore.h"
#include "tests/support/Profile.h"
#include "ui/shop/UnseenPurchases.h"

namespace {
// The tests expect 500 diamonds from Gems, or 1000 with the bonus for the first gem purchase.
const std::string Gems = ProductPrefix + "gem_1", Piggy = ProductPrefix + "piggybank_1";
uint64_t GetDiamonds() { return Save::User.Currency[CurrencyType::Diamond]; }

// Returns how much the player owns of the reward's type.
int64_t GetOwnedAmount(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) return int64_t(Save::User.Currency[currency->Type]);
    int64_t fragments = 0;
    // Adds up all slots, so the result does not depend on which slot receives the fragments.
    // HaveSameType likewise treats all fragments as one type.
    for (auto [slot, amount] : Save::User.Fragment) fragments += amount;
    // This lookup runs for every reward, even where the number is an amount and not an id; its
    // result is used only for heroes.
    auto* hero = Save::Skin.FindHero(int(reward.GetIdOrAmount()));
    auto* event = EventDefinition::FindByToken(reward.Type);
    switch (reward.Type) {
        case LootType::Fragment:
            return fragments;
        case LootType::Equipment:
            return int64_t(Save::Equipment.Dictionary.size());
        case LootType::Hero:
            return hero ? hero->Count : 0;
        case LootType::Pet:
            // A pet is either owned or not, so the count is 0 or 1.
            return Save::Pet.FindPet(int(reward.GetIdOrAmount())) != nullptr;
        default:
            return event ? event->GetTokenCount() : 0;
    }
}

// Returns by how much GetOwnedAmount must rise when this reward is granted, so both functions have
// to count each type in the same unit.
int64_t GetAmount(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) return int64_t(currency->Value);
    if (auto* fragment = reward.AsFragment()) return fragment->Amount;
    if (reward.Type == LootType::ExpBonusVIP) return 0;
    // For these types the number is an id. Without this check, hero 13 would be expected as 13
    // heroes.
    bool isSingleItem = reward.AsEquipment() || reward.Type == LootType::Hero || reward.Type == LootType::Pet;
    return isSingleItem ? 1 : reward.GetIdOrAmount();
}

// Whether both rewards increase the same count.
bool HaveSameType(const LootData& a, const LootData& b) {
    if (a.Type != b.Type) return false;
    if (a.AsCurrency()) return a.AsCurrency()->Type == b.AsCurrency()->Type;
    // Heroes and pets are counted one by one, so two different heroes must not be added together.
    return (a.Type != LootType::Hero && a.Type != LootType::Pet) || a == b;
}

// A product with the goods that the tables define, and a function that returns whether the records contain the
// purchase.
struct ExpectedProduct {
    std::string Product;
    std::vector<LootData> Goods;
    // Returns an int because some records count purchases; the test requires exactly 1, which also
    // catches a purchase that was recorded twice. Flags convert to 0 or 1.
    std::function<int()> Bought;
    // RemovesAds means that the purchase turns Save::General.Ads off. IsCounted means that the
    // price is added to the money in Save::PurchaseEventSave.
    bool RemovesAds = true, IsCounted = true;
};

// Builds the expectations from the same tables that define the products. The Bought functions run
// after this function has returned, so they may refer to table rows and save data but not to local
// objects.
std::vector<ExpectedProduct> GetExpectedProducts() {
    std::vector<ExpectedProduct> products;
    auto add = [&](ExpectedProduct product) {
        // Rows without a store product cannot be bought and are left out.
        if (!product.Product.empty()) products.push_back(product);
    };
    // The quantity is doubled because each product is tested on records without an earlier gem
    // purchase, so the first-purchase bonus applies.
    for (auto& row : Base::Gem)
        add({row.Product, {{CurrencyType::Diamond, 2 * uint64_t(row.Quantity)}}, [&row] {
                 return !Purchases::IsFirstGemPurchase(row.Product);
             }});
    for (auto& row : Base::Offer) {
        using enum OfferType;
        // Four offer types are recorded outside Save::Offer and need branches of their own. Of
        // these, only the battle pass also removes ads.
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
        // Heroes that are available only as prizes are included.
        std::string product = ProductPrefix + "hero_" + std::to_string(row.Id);
        // The goods already prove that the hero is owned, so the function checks Save::Hero.Skin
        // instead. The pets below do the same with Save::Hero.Pet.
        if (Base::Product.Find(product))
            add({product, {{LootType::Hero, row.Id}}, [] { return Save::Hero.Skin == 0; }, false});
    }
    for (auto& row : Base::Pet)
        if (row.Cost) add({row.Cost->Product, {{LootType::Pet, row.Id}}, [] { return Save::Hero.Pet == -1; }, false});
    // Expects a full piggy bank, so FillPiggyBank has to run before the records are copied.
    // Opening the bank sets it back to its minimum.
    auto& bank = Base::PiggyBank[0];
    add({bank.Product,
         {{CurrencyType::Diamond, uint64_t(bank.Diamond_Max)}},
         [&] { return Save::PiggyBank.CurrentDiamond == bank.Diamond_Min; },
         false});
    for (auto& row : Base::OfferBattlePassCharacterTable)
        add({row.Product, row.Reward,
             [&] { return Save::BattlePassCharacterCollectionSave.CheckOfferIsOwn(row.Type); }});

    // These three passes have no goods to compare, so the flag alone shows that the purchase was
    // granted.
    add({PurchaseProductKey::QuarloPlenthHalloween_premium, {}, [] { return Save::Halloween.BoughtPremium; }});
    add({PurchaseProductKey::QuarloPlenthChristmas_premium, {}, [] { return Save::Christmas.BoughtPremium; }});
    add({PurchaseProductKey::QuarloPlenthDailyboss_premium, {}, [] { return Save::DailyBoss.BoughtPremium; }});
    // The id is bound by value, so the resulting function needs no reference to the row. The
    // exchanges return a number of purchases, the other packages a flag.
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
    return products;
}
}  // namespace

class PurchaseTest : public Profile {
protected:
    PurchaseTest() {
        SetSimulatedStoreResult(SimulatedStoreResult::Buy);
        Connect(CreateSimulatedStore());
    }
    // The chosen result outlives the fixture, so it is set back for the tests that follow.
    ~PurchaseTest() { SetSimulatedStoreResult(SimulatedStoreResult::Ask); }

    void Connect(std::unique_ptr<IPurchase> store) {
        // The store moves into the service, so a FakeStore reference from an earlier connection
        // must not be used after this.
        service = std::make_unique<PurchaseService>(std::move(store));
        service->OnInit(Game());
        // Posted after OnInit, so that anything OnInit subscribes also receives it.
        On::LoadSuccess.Post();
    }
    FakeStore& ConnectTestStore() {
        // The raw pointer is kept only to return a reference; ownership passes to the service in
        // the next line.
        auto* store = new FakeStore;
        Connect(std::unique_ptr<IPurchase>(store));
        return *store;
    }
    // Stands for closing and opening the game. Tests that need to control the replies call Start
    // and ConnectTestStore instead.
    void Restart() {
        Start();
        Connect(CreateSimulatedStore());
    }
    void AdvanceTime(double seconds) {
        // A fraction of a step counts as a whole one; 1.1 seconds are 66 steps.
        for (int step = 0; step < seconds * 60; step++) Step();
    }
    void Buy(const std::string& product) {
        // A failed assertion leaves only this helper, and the calling test goes on.
        ASSERT_TRUE(service->Purchase(product));
        // Long enough for the simulated store to give its usual answer.
        AdvanceTime(1.1);
    }
    static void FillPiggyBank() {
        Save::PiggyBank.StartLoopTimePiggyBank();
        // Set after the cycle has started, so that the start cannot change the amount. The flush
        // then keeps this change from being written in the middle of the next purchase.
        Save::PiggyBank.CurrentDiamond = Base::PiggyBank[0].Diamond_Max;
        DatasaveManager::FlushPendingWrites();
    }
    static void LoadRecords(const Records& records) {
        for (auto& record : GetAllRecords()) {
            // Without the reset, a value that the text does not contain could remain from the
            // product tested before.
            record.Reset();
            record.Read(records.at(record.Name));
        }
        // These two entries are stored outside the records. If they stayed, the first-gem bonus
        // would already be used, and old orders or payments would still be known.
        Preferences::Delete(FirstGemShop);
        Preferences::Delete("Purchases");
        DatasaveManager::Save();
        DatasaveManager::FlushPendingWrites();
    }

    std::unique_ptr<PurchaseService> service;
    std::vector<PurchaseStatus> failures;
    std::vector<PurchaseComplete> completions;
    // The subscriptions are declared after the vectors they fill, so they end before the vectors
    // are destroyed. They exist before the constructor body runs and therefore also hear events
    // from the first connection.
    Subscription failed = On::PurchaseFailed.Listen([this](auto& error) { failures.push_back(error.ErrorType); });
    Subscription completed = On::PurchaseCompleted.Listen([this](auto& paid) { completions.push_back(paid); });
};

TEST_F(PurchaseTest, RestoredProfilesHaveNoFirstGemBonus) {
    Buy(ProductPrefix + "gem_0");
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    // Removes the local mark, so that the answer can only come from the restored copy.
    Preferences::Delete(FirstGemShop);
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    EXPECT_FALSE(Purchases::IsFirstGemPurchase(ProductPrefix + "gem_0"));
}

// A purchase makes four writes: the order, the payment at the store, the granted goods, and the finished purchase. For
// each product, the test simulates a crash in a different write after the payment, or no crash. With --gtest_repeat=3,
// it tests all three cases for each product.
TEST_F(PurchaseTest, GrantsEachProductOnceAfterACrashInAnyWrite) {
    constexpr int FirstAfterPaying = 3, Last = 4, CrashVariants = 3;
    // Static, so it survives the repeats within one process. The first product crashes in write 3
    // in the first run, in write 4 in the second, and not at all in the third, where write is 5.
    static int repeats = 0;
    int testIndex = repeats++;
    // The bank must be full in the copied records, because its product is expected to grant the
    // maximum.
    FillPiggyBank();
    const Records initialRecords = ReadRecords();
    std::set<std::string> testedProducts;
    for (const ExpectedProduct& product : GetExpectedProducts()) {
        SCOPED_TRACE(product.Product);
        testedProducts.insert(product.Product);
        LoadRecords(initialRecords);
        std::vector<int64_t> expected;
        for (auto& reward : product.Goods) {
            expected.push_back(GetOwnedAmount(reward));
            // Goods of one type share a count. With 100 and 50 diamonds in one product, both
            // entries expect 150 more, not 100 and 50.
            for (auto& other : product.Goods) expected.back() += HaveSameType(reward, other) ? GetAmount(other) : 0;
        }

        int write = FirstAfterPaying + testIndex++ % CrashVariants;
        // Starts a new minute, because the end of a minute would cause an additional write.
        SetTime(UnbiasedTime::UtcNow());
        // A mark left by the previous product would let CanShow succeed without this purchase.
        Preferences::Delete("Store/Unseen");
        // Empties the queue, so that the counted writes begin with the purchase.
        Preferences::Flush();
        if (write <= Last) Preferences::SimulateCrashInWrite(write);
        Buy(product.Product);
        // Fails if the purchase makes fewer writes than assumed, since the planned crash would
        // then not have been tested.
        ASSERT_EQ(Preferences::HasSimulatedCrashOccurred(), write <= Last);
        // Copied now, because the restart can add a completion of its own and the report is sent
        // again further below.
        PurchaseComplete completedPurchase = completions.back();
        Restart();

        EXPECT_TRUE(UnseenPurchases::CanShow()) << "the player has yet to see the new goods";
        for (size_t i = 0; i < expected.size(); i++)
            EXPECT_EQ(GetOwnedAmount(product.Goods[i]), expected[i]) << ToText(product.Goods[i]);
        EXPECT_EQ(Save::General.Ads, !product.RemovesAds);
        EXPECT_FLOAT_EQ(Save::PurchaseEventSave.MoneyPurchased,
                        product.IsCounted ? Base::Product[product.Product].Price : 0);
        EXPECT_EQ(product.Bought(), 1);
        EXPECT_FALSE(Purchases::IsOrderPending(product.Product));

        // The store reports the same payment once more after the restart. It must change no
        // record, yet it has to be finished, or the store would keep reporting it.
        Records granted = ReadRecords();
        FakeStore& restartedStore = ConnectTestStore();
        restartedStore.Game->PurchaseCompleted(completedPurchase);
        EXPECT_EQ(GetChangedRecords(granted), std::set<std::string>());
        EXPECT_EQ(restartedStore.Finished.size(), 1u);
        Connect(CreateSimulatedStore());
    }
    // A product that is added to the catalog but missing from GetExpectedProducts fails here.
    EXPECT_EQ(int(testedProducts.size()), Base::Product.size());
}

// After a late payment, players see the goods or a text about what the product unlocks.
TEST_F(PurchaseTest, ShowsTheContentOfEachProduct) {
    for (const ProductEntity& product : Base::Product) {
        auto process = PurchaseProcessFactory::CreateReward(product.Id);
        ASSERT_TRUE(process) << product.Id;
        // One kind of content is enough, because a pass may consist of nothing but a text about
        // what it unlocks.
        EXPECT_FALSE(process->Reward.empty() && process->ExtraRewards.empty() && process->UnlockedPassTextKey.empty())
            << product.Id;
    }
}

TEST_F(PurchaseTest, GrantsNothingAfterACrashBeforeThePayment) {
    uint64_t before = GetDiamonds();
    // Write 1 is the order and write 2 the payment at the store. If either is lost, there is no
    // payment to grant.
    for (int write : {1, 2}) {
        Preferences::SimulateCrashInWrite(write);
        Buy(Gems);
        Restart();
        EXPECT_EQ(GetDiamonds(), before);
        EXPECT_FALSE(Purchases::IsOrderPending(Gems));
    }
}

TEST_F(PurchaseTest, GrantsAndReportsAPaymentOnceAfterACrash) {
    uint64_t before = GetDiamonds();
    Preferences::SimulateCrashInWrite(3);
    Buy(Gems);
    // Only completions after the crash count. The list is not cleared between the two starts, so a
    // size of 1 after the second one shows that the payment was not reported again.
    completions.clear();
    for (int start = 0; start < 2; start++) {
        Restart();
        ASSERT_EQ(completions.size(), 1u);
    }
    EXPECT_EQ(completions[0].ProductId, Gems);
    // 1000 is 500 with the first-purchase bonus, granted once over both starts.
    EXPECT_EQ(GetDiamonds(), before + 1000);
    EXPECT_FALSE(Purchases::IsOrderPending(Gems));
}

TEST_F(PurchaseTest, KeepsOrdersOfAnAccountOpenUntilItReturns) {
    FakeStore& store = ConnectTestStore();
    uint64_t before = GetDiamonds();
    Save::General.SetOwner("ada");
    store.Game->PurchaseProcessing(Gems, "hers");
    Save::General.DetachFromAccount();
    // The receipt holds transaction 7 and names the order, which links the payment to the account
    // that placed it.
    store.UnfinishedPayments = {{Gems, MakeReceipt(Gems, "7", "hers")}};
    store.RestorePurchases();
    EXPECT_EQ(GetDiamonds(), before);
    Save::General.SetOwner("brother");
    // The service looks at the waiting payment again, but another account is active now. The
    // payment must also stay unfinished, so that the store does not consider it delivered.
    service->OnUpdate();
    EXPECT_EQ(GetDiamonds(), before);
    EXPECT_TRUE(store.Finished.empty());

    Save::General.SetOwner("ada");
    // No new report arrives from the store; the update alone grants the waiting payment once the
    // ordering account is back.
    service->OnUpdate();
    EXPECT_EQ(GetDiamonds(), before + 1000);
    EXPECT_EQ(store.Finished, std::vector<std::string>{"7"});
}

TEST_F(PurchaseTest, EndsOrdersThatTheStoreDoesNotKnow) {
    ConnectTestStore().Game->PurchaseProcessing(Gems, "refunded");
    Start();
    // The store is ready and lists no unfinished orders, so the order from before the start can no
    // longer be paid and is closed.
    ConnectTestStore().Game->PurchaseInitialized({InitializationStatus::Ready});
    EXPECT_FALSE(Purchases::IsOrderPending(Gems));
}

TEST_F(PurchaseTest, RepeatedPaymentsEndOnlyTheirOwnOrder) {
    FakeStore& store = ConnectTestStore();
    store.Game->PurchaseCompleted({Gems, MakeReceipt(Gems)});
    Start();
    FakeStore& restartedStore = ConnectTestStore();
    restartedStore.Game->PurchaseInitialized({InitializationStatus::Ready, {"first"}});
    restartedStore.Game->PurchaseProcessing(Piggy, "second");
    // The receipt is the same as before the restart, so this payment was already granted. It must
    // leave the newer piggy bank order alone.
    restartedStore.Game->PurchaseCompleted({Gems, MakeReceipt(Gems)});
    EXPECT_FALSE(Purchases::IsOrderPending(Gems));
    EXPECT_TRUE(Purchases::IsOrderPending(Piggy));

    // Closes the piggy bank order, so that the next check concerns only a new order of the same
    // product as the repeated payment.
    restartedStore.Game->PurchaseFailed({Piggy, PurchaseStatus::UserCancelled, "second"});
    restartedStore.Game->PurchaseProcessing(Gems, "third");
    restartedStore.Game->PurchaseCompleted({Gems, MakeReceipt(Gems)});
    EXPECT_TRUE(Purchases::IsOrderPending(Gems)) << "the player has ordered another pack";
}

TEST_F(PurchaseTest, DamagedPurchaseRecordLosesAtMostOnePayment) {
    const std::string recordKey = "Purchases";
    for (int order = 0; order < 4; order++) Purchases::GrantPurchase({std::to_string(order), Gems});
    const std::string validText = Preferences::GetText(recordKey);
    // Each round damages one character of the valid text, so damage does not add up between
    // rounds.
    for (size_t at = 0; at < validText.size(); at += 3) {
        SCOPED_TRACE("character " + std::to_string(at));
        std::string damaged = validText;
        damaged[at] = '"';
        Preferences::Set(recordKey, damaged);
        // Saving an order forces the damaged record to be read and written again, which is when
        // payments could be lost.
        Purchases::SaveNewOrder(Piggy, "next");
        EXPECT_GE(Purchases::GetPaymentsWithGrantedGoods().size(), 3u);
        EXPECT_TRUE(Purchases::IsOrderPending(Piggy));
        bool isComplete = Purchases::GetPaymentsWithGrantedGoods().size() == 4;
        // If a payment was lost, the damaged text must have been archived before it was
        // overwritten.
        EXPECT_TRUE(isComplete || IsArchived(recordKey, damaged));
    }
}

TEST_F(PurchaseTest, GiftedPiggyBankContainsTheMinimum) {
    uint64_t before = GetDiamonds();
    // The payment names no order, so no shown amount was saved for it.
    Purchases::GrantPurchase({"gift", Piggy});
    EXPECT_EQ(GetDiamonds(), before + uint64_t(Base::PiggyBank[0].Diamond_Min));
}

TEST_F(PurchaseTest, DoublesOnlyTheFirstDiamondPack) {
    uint64_t before = GetDiamonds();
    // This offer must neither add diamonds nor use up the bonus; the next purchase still grants
    // 1000, and the one after it 500.
    Buy(ProductPrefix + "offer_4");
    Buy(Gems);
    Buy(Gems);
    EXPECT_EQ(GetDiamonds(), before + 1000 + 500);
}

// The large pack showed double diamonds when the player ordered it. After that order had failed, the small pack showed
// them.
TEST_F(PurchaseTest, GrantsTheDiamondsThatWereShownWithTheOrder) {
    const std::string big = ProductPrefix + "gem_5", small = ProductPrefix + "gem_0";
    // Copied before the orders, so the restore at the end brings back a save that knows neither
    // purchase.
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    Purchases::SaveNewOrder(big, "unanswered");
    // The open order of the large pack holds the bonus, so this one is saved without it. Once the
    // large order has failed, the next order gets the bonus.
    Purchases::SaveNewOrder(small, "plain");
    Purchases::RemoveFailedOrder("unanswered");
    Purchases::SaveNewOrder(small, "doubled");
    uint64_t before = GetDiamonds();
    Purchases::GrantPurchase({"plain", small, "plain"});
    uint64_t once = GetDiamonds() - before;
    Purchases::GrantPurchase({"doubled", small, "doubled"});
    // The plain order grants the amount once and the other one twice, which makes three.
    EXPECT_EQ(GetDiamonds() - before, 3 * once);
    EXPECT_FALSE(Purchases::IsFirstGemPurchase(small));
    ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    EXPECT_EQ(GetDiamonds() - before, 3 * once) << "after restoring a cloud save";
}

TEST_F(PurchaseTest, KeepsTheFirstGemBonusOfAnOrderAfterARestore) {
    uint64_t before = GetDiamonds();
    // Ordering the same pack again before any payment keeps the bonus for both orders, unlike
    // ordering a different pack.
    for (const char* order : {"unanswered", "asked again"}) Purchases::SaveNewOrder(Gems, order);
    // Set after the orders, as if a restored save already contained a gem purchase. The payments
    // must follow what was saved with their orders.
    Save::General.HasBoughtGems = true;
    for (const char* order : {"unanswered", "asked again"}) Purchases::GrantPurchase({order, Gems, order});
    EXPECT_EQ(GetDiamonds(), before + 2 * 1000);
}

TEST_F(PurchaseTest, GrantsExactlyThePaidProductsWhateverTheStoreReports) {
    using enum PurchaseStatus;
    // A late or pending payment first posts a failure and then still grants its pack, so Failures
    // and PaidPacks can both be filled.
    const struct {
        SimulatedStoreResult Result;
        std::vector<PurchaseStatus> Failures;
        size_t PaidPacks;
    } cases[] = {
        {SimulatedStoreResult::Cancel, {UserCancelled}, 0},
        {SimulatedStoreResult::Fail, {PaymentDeclined}, 0},
        {SimulatedStoreResult::Forged, {PaymentDeclined}, 0},
        {SimulatedStoreResult::Silent, {Unknown}, 0},
        {SimulatedStoreResult::ReportedLate, {Unknown}, 1},
        {SimulatedStoreResult::ReportedTwice, {}, 1},
        {SimulatedStoreResult::Pending, {ExistingPurchasePending}, 1},
    };
    // Uses up the first-purchase bonus, so that each paid pack below is worth 500.
    Buy(Gems);
    for (auto& [result, expected, paidPacks] : cases) {
        SCOPED_TRACE(int(result));
        uint64_t before = GetDiamonds();
        failures.clear();
        completions.clear();
        SetSimulatedStoreResult(result);
        Buy(Gems);
        // Leaves time for the service to stop waiting and for a late report to arrive.
        AdvanceTime(31);
        SetSimulatedStoreResult(SimulatedStoreResult::Buy);
        Step();
        EXPECT_EQ(failures, expected);
        EXPECT_EQ(completions.size(), paidPacks);
        EXPECT_EQ(GetDiamonds(), before + 500 * paidPacks);
        EXPECT_FALSE(service->IsBusy());
    }
}

TEST_F(PurchaseTest, StaysBusyUntilTheStoreRepliesToTheLatestOrder) {
    FakeStore& store = ConnectTestStore();
    store.AvailableProducts = {{Gems}};
    ASSERT_TRUE(service->Purchase(Gems));
    // After the timeout the service accepts another order, although the store has not answered the
    // first one.
    AdvanceTime(PurchaseService::StoreTimeout + 1);
    ASSERT_TRUE(service->Purchase(Gems));
    // Drops the failure that the timeout posted, so that only replies from the store count.
    failures.clear();
    // The reply to the first order must change nothing, because both checks run again before the
    // second reply is sent.
    for (int order : {0, 1}) {
        EXPECT_TRUE(service->IsBusy());
        EXPECT_TRUE(failures.empty());
        store.Game->PurchaseFailed({Gems, PurchaseStatus::PaymentDeclined, store.Orders[order]});
    }
    EXPECT_FALSE(service->IsBusy());
    EXPECT_EQ(failures.size(), 1u);

    ASSERT_TRUE(service->Purchase(Gems));
    // The receipt cannot be matched to an order, but the player must not be kept waiting for that
    // reason.
    store.Game->PurchaseCompleted({Gems, "a receipt that names no order"});
    EXPECT_FALSE(service->IsBusy());
}

TEST_F(PurchaseTest, IgnoresInvalidReceiptsAndKeepsUnknownProductsOpen) {
    FakeStore& store = ConnectTestStore();
    Records before = ReadRecords();
    long rewarded = On::PurchaseRewarded.PostCount;
    std::string unknown = ProductPrefix + "hero_3";
    // The reports fail for different reasons: no receipt, a receipt for another product, and a
    // product that the catalog does not contain.
    store.Game->PurchaseCompleted({Gems, ""});
    store.Game->PurchaseCompleted({Gems, MakeReceipt(Piggy)});
    store.Game->PurchaseCompleted({unknown, MakeReceipt(unknown)});
    EXPECT_EQ(failures.size(), 3u);
    EXPECT_EQ(On::PurchaseRewarded.PostCount, rewarded);
    EXPECT_EQ(GetChangedRecords(before), std::set<std::string>());
    // An unfinished payment stays open at the store, so it can be reported again later.
    EXPECT_TRUE(store.Finished.empty());
}

// The player orders the hero pack twice, and the banner's hero changes in between. Each paid order grants the hero that
// was shown when the player ordered it, once.
TEST_F(PurchaseTest, GrantsTheHeroThatWasShownWithEachPaidOrder) {
    using enum PurchaseStatus;
    // Used as positions in the list of orders.
    enum { First, Second };
    constexpr int HeroOfFirst = 13, HeroOfSecond = 14;
    struct StoreResponse {
        int Order;
        std::optional<PurchaseStatus> Failure;  // nullopt = the order is paid
    };
    const struct {
        // The last case spells out an empty vector, because {} would create an empty optional and
        // mean that there was no crash.
        const char* Name;
        // Orders that the store reports as unfinished after a crash; nullopt = no crash.
        std::optional<std::vector<int>> Unfinished;
        std::vector<StoreResponse> Responses;
        std::set<int> Heroes;
    } cases[] = {
        {"no response to the first order", {}, {{Second}}, {HeroOfSecond}},
        {"the first order is still open", {}, {{Second, ExistingPurchasePending}, {First}}, {HeroOfFirst}},
        {"the first order is paid late", {}, {{First}, {Second, ExistingPurchasePending}}, {HeroOfFirst}},
        {"the second order is cancelled", {}, {{Second, UserCancelled}, {First}}, {HeroOfFirst}},
        {"both orders are paid", {}, {{Second}, {First}}, {HeroOfFirst, HeroOfSecond}},
        {"a crash, and the first order is open", {{First}}, {{First}}, {HeroOfFirst}},
        {"a crash, and the second order is open", {{Second}}, {{Second}}, {HeroOfSecond}},
        {"a crash, and both orders are open", {{First, Second}}, {{First}, {Second}}, {HeroOfFirst, HeroOfSecond}},
        {"a crash, and no order is open", std::vector<int>(), {{First}}, {HeroOfFirst}},
    };
    const std::string pack = ProductPrefix + "new_hero_6";
    const Records initialRecords = ReadRecords();
    for (auto& [name, unfinishedOrders, responses, heroes] : cases) {
        SCOPED_TRACE(name);
        LoadRecords(initialRecords);
        FakeStore* store = &ConnectTestStore();
        store->AvailableProducts = {{pack}};
        for (int hero : {HeroOfFirst, HeroOfSecond}) {
            // Fixes the hero of the banner before the order, so that the order is placed while
            // this hero is shown.
            Save::RemoteConfig.Configs["fixed_hero_banner_s"] = std::to_string(hero);
            Save::NewHeroMode.Fix();
            Save::MarkRecordsChanged();
            ASSERT_TRUE(service->Purchase(pack));
            // Waits past the timeout; otherwise the service would still be busy when the second
            // order is placed.
            AdvanceTime(PurchaseService::StoreTimeout + 1);
        }
        // A copy, because a simulated restart replaces the store that holds the list.
        const std::vector<std::string> orders = store->Orders;
        if (unfinishedOrders) {
            Start();
            store = &ConnectTestStore();
            PurchaseInitialize start{InitializationStatus::Ready};
            for (int order : *unfinishedOrders) start.Unfinished.push_back(orders[order]);
            store->Game->PurchaseInitialized(start);
        }
        // The second round repeats the payments but not the failures. The transaction name is
        // built from the order, so a repeat is recognised while the two orders stay different
        // payments.
        for (bool isRepeated : {false, true})
            for (auto& [order, failure] : responses) {
                const std::string& id = orders[order];
                if (!failure) store->Game->PurchaseCompleted({pack, MakeReceipt(pack, "transaction of " + id, id)});
                else if (!isRepeated) store->Game->PurchaseFailed({pack, *failure, id});
            }
        for (int hero : {HeroOfFirst, HeroOfSecond}) {
            auto* skin = Save::Skin.FindHero(hero);
            // A count of 2 would mean that a repeated payment granted the hero again.
            EXPECT_EQ(skin ? skin->Count : 0, int(heroes.count(hero))) << hero;
        }
    }
}

// The player receives at least the amount that the piggy bank showed when they ordered it, or when it is opened.
TEST_F(PurchaseTest, GrantsTheDiamondsThatThePiggyBankShowed) {
    Save::PiggyBank.StartLoopTimePiggyBank();
    for (int zone = 0; zone < 5; zone++) Save::User.CompleteZone(zone);
    // Copied before the 100 diamonds are added, so restoring it lowers the bank below what the
    // player saw when ordering.
    const UserDataCloud olderSave = DatasaveManager::NewUserDataCloud();
    Save::PiggyBank.CurrentDiamond += 100;
    const Records initialRecords = ReadRecords();
    const int shownDiamonds = Save::PiggyBank.CurrentDiamond, perBattle = Base::PiggyBank[0].Diamond_Win;
    // A battle won after the order raises the grant, but a restore, a new cycle or a gift code
    // must not lower it. After the restore the bank itself holds 100 less than shown plus one win,
    // so the amount has to come from the order.
    const struct {
        const char* Name;
        std::function<void()> Change;
        int Diamonds;
    } cases[] = {
        {"nothing", [] {}, shownDiamonds},
        {"a battle is won", [] { Save::PiggyBank.PlusDiamondWin(); }, shownDiamonds + perBattle},
        {"an older cloud save is restored, and a battle is won",
         [&] {
             ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(olderSave));
             Save::PiggyBank.PlusDiamondWin();
         },
         shownDiamonds},
        {"its cycle ends",
         [] {
             Clock::AdvanceSimulatedClocks(30 * 86400);
             Save::PiggyBank.CheckReset();
         },
         shownDiamonds},
        {"a gift code opens the piggy bank",
         [] { Purchases::GrantPurchase(Payment::CreateForGiftCode("code", Piggy)); }, shownDiamonds},
    };
    for (auto& [name, change, diamonds] : cases) {
        SCOPED_TRACE(name);
        LoadRecords(initialRecords);
        Purchases::SaveNewOrder(Piggy, "order");
        change();
        // Read after the change, because the gift code adds diamonds itself. The paid order must
        // then still grant its full amount.
        uint64_t before = GetDiamonds();
        Purchases::GrantPurchase({"paid", Piggy, "order"});
        EXPECT_EQ(GetDiamonds(), before + uint64_t(diamonds));
        EXPECT_EQ(Save::PiggyBank.CurrentDiamond, Base::PiggyBank[0].Diamond_Min);
    }
}

TEST_F(PurchaseTest, KeepsThePiggyBankUntilThePaymentEnds) {
    FillPiggyBank();
    uint64_t before = GetDiamonds();
    SetSimulatedStoreResult(SimulatedStoreResult::ReportedLate);
    Buy(Piggy);
    // Thirty days of 86400 seconds would normally end the cycle. The open order must keep the full
    // amount until the late payment arrives in the next 31 seconds.
    Clock::AdvanceSimulatedClocks(30 * 86400);
    Save::PiggyBank.CheckReset();
    AdvanceTime(31);
    EXPECT_EQ(GetDiamonds(), before + uint64_t(Base::PiggyBank[0].Diamond_Max));

    FillPiggyBank();
    SetSimulatedStoreResult(SimulatedStoreResult::Cancel);
    Buy(Piggy);
    Clock::AdvanceSimulatedClocks(30 * 86400);
    Save::PiggyBank.CheckReset();
    // The cancelled order no longer protects the bank, so the same reset now empties it to the
    // minimum.
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, Base::PiggyBank[0].Diamond_Min);
}

TEST_F(PurchaseTest, ReturnsStorePricesOrElseCatalogPrices) {
    // A service without a store refuses to sell but still answers with catalog prices.
    PurchaseService notReady;
    EXPECT_FALSE(notReady.Purchase(Gems));
    EXPECT_EQ(notReady.GetPriceString(Gems), "4.99$");
    EXPECT_EQ(notReady.GetProductData("nothing").Id, "");
    // 4.99 is the price after a 50% discount, so the price before it is 4.99 / 0.5 = 9.98.
    EXPECT_EQ(PurchaseService::FormatPriceBeforeDiscount(Gems, 50), "$9.98");

    // A currency without a known sign shows its code, as CHF does. A store price of 0 falls back
    // to the catalog price in dollars.
    const struct {
        StoreProduct Sold;
        std::string Sign;
        double Price;
    } cases[] = {{{Gems, 119000, "VND"}, "₫", 119000},
                 {{Gems, 179, "THB"}, "฿", 179},
                 {{Gems, 5.5, "CHF"}, "CHF", 5.5},
                 {{Gems, 0, ""}, "$", 4.99}};
    FakeStore& store = ConnectTestStore();
    for (auto& [sold, sign, price] : cases) {
        store.AvailableProducts = {sold};
        EXPECT_EQ(service->GetCurrencyCode(Gems), sign);
        EXPECT_EQ(service->GetPriceDecimal(Gems), price);
    }
    EXPECT_FALSE(service->Purchase(Piggy)) << "this store does not sell it";
}
