// Tests the records of the store.
#include <algorithm>

#include "content/store/PiggyBank.h"
#include "content/store/Product.h"
#include "content/store/Vip.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "save/DatasaveManager.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/Offers.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/BattlePass.h"
#include "save/quests/Rookie.h"
#include "save/store/BlackMarket.h"
#include "save/store/GrowthPacks.h"
#include "save/store/PiggyBank.h"
#include "save/store/PurchaseEvent.h"
#include "save/store/Purchases.h"
#include "save/store/ZonePacks.h"
#include "tests/support/Profile.h"

namespace {
class StoreRecords : public Profile {};
uint64_t& GetCurrency(CurrencyType type) { return Save::User.Currency[type]; }
}  // namespace

TEST_F(StoreRecords, StorePurchasesUpdateTheirRecords) {
    auto& offers = Save::Offer;
    EXPECT_FALSE(offers.Dictionary.contains(OfferType::Ultimate));
    offers.Open(OfferType::Starter).BuySuccess();
    EXPECT_TRUE(offers.IsSoldOut(OfferType::Starter));
    offers.CheckOpen();
    EXPECT_TRUE(offers.Dictionary.at(OfferType::Supreme).IsRunTime());

    Save::GrowthPack.ClaimItemsPack(2, GrowthPackType::Premium10Dollars);
    EXPECT_FALSE(Save::GrowthPack.Dictionary.at(2).IsClaimPremium10);
    Save::GrowthPack.UnlockPremium(GrowthPackType::Premium10Dollars);
    Save::GrowthPack.ClaimItemsPack(2, GrowthPackType::Premium10Dollars);
    EXPECT_TRUE(Save::GrowthPack.Dictionary.at(2).IsClaimPremium10);
    for (int i = 0; i < 2; i++) Save::ZonePack.AddPackSave({7, 1});
    EXPECT_EQ(Save::ZonePack.Dictionary.at(7).Buy, 2);

    auto rewards = [] {
        int count = 0;
        for (; Save::VipMember.IsActive(); count++, Clock::AdvanceSimulatedClocks(86400))
            if (Save::VipMember.HasReward()) Save::VipMember.ClaimSuccess();
        return count;
    };
    EXPECT_FALSE(Save::VipMember.IsActive());
    Save::VipMember.AddPurchase({"first", UnbiasedTime::UtcNow()});
    EXPECT_FALSE(Save::VipMember.HasReward());
    EXPECT_EQ(rewards(), 31);
    for (const char* payment : {"second", "third"}) Save::VipMember.AddPurchase({payment, UnbiasedTime::UtcNow()});
    EXPECT_EQ(rewards(), 61) << "two purchases must grant the rewards of both";

    Save::NewVipMember.BuyPremium({"it", UnbiasedTime::UtcNow()});
    Clock::AdvanceSimulatedClocks(30 * 86400 + 30);
    Save::NewVipMember.Fix();
    EXPECT_TRUE(Save::NewVipMember.IsBoughtPremium);
    Clock::AdvanceSimulatedClocks(31);
    Save::NewVipMember.Fix();
    EXPECT_FALSE(Save::NewVipMember.IsBoughtPremium);
    EXPECT_TRUE(Save::NewVipMember.IsRemoveADS);

    Save::NewVipMember.BuyNormal({"it", UnbiasedTime::UtcNow()});
    for (double clockShift : {-20 * 365 * 86400., 20 * 365 * 86400.}) {
        Clock::ShiftSimulatedDeviceClock(clockShift);
        Clock::SimulateReboot();
        Save::NewVipMember.Fix();
        EXPECT_TRUE(Save::NewVipMember.IsBoughtNormal) << "a wrong clock must not end a paid card";
    }
}

TEST_F(StoreRecords, MonthCardGrantsOneGiftPerDate) {
    NewVipMemberSave& card = Save::NewVipMember;
    const DateTime first(2026, 3, 1);
    SetTime(first.AddHours(20));
    card.BuyNormal({"it", UnbiasedTime::UtcNow()});
    int gifts = 0;
    for (int day = 0; day < 33; day++) {
        SetTime(first.AddDays(day).AddHours(day % 2 == 0 ? 22 : 1));
        card.Fix();
        if (!card.CanClaimNormalGift()) continue;
        card.GetDailyRewardNormal();
        EXPECT_EQ(++gifts, day + 1);
        Clock::AdvanceSimulatedClocks(3600);
        EXPECT_FALSE(card.CanClaimNormalGift());
    }
    EXPECT_EQ(gifts, MembershipPurchase::Length.Days());
}

TEST_F(StoreRecords, PiggyBankFillsAndResets) {
    auto& row = Base::PiggyBank[0];
    for (int zone = 0; zone < 4; zone++) Save::User.CompleteZone(zone);
    Save::PiggyBank.PlusDiamondWin();
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Min);
    Save::User.CompleteZone(4);
    Save::PiggyBank.PlusDiamondWin();
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Min + row.Diamond_Win);
    for (int i = 0; i < 1000; i++) Save::PiggyBank.PlusDiamondLose();
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Max);
    Save::PiggyBank.CurrentDiamond = row.Diamond_Max + 100;
    Save::PiggyBank.PlusDiamondWin();
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Max + 100) << "filled before an update lowered the maximum";
    Save::PiggyBank.CurrentDiamond = row.Diamond_Max;
    Purchases::GrantPurchase({"paid", row.Product});
    EXPECT_EQ(GetCurrency(CurrencyType::Diamond), uint64_t(row.Diamond_Max));
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Min);
    Save::PiggyBank.PlusDiamondWin();
    Clock::AdvanceSimulatedClocks(row.Duration * 60 + 30);
    Save::PiggyBank.Fix();
    EXPECT_GT(Save::PiggyBank.CurrentDiamond, row.Diamond_Min) << "the cycle must last a minute longer";
    Clock::AdvanceSimulatedClocks(60);
    Save::PiggyBank.Fix();
    EXPECT_EQ(Save::PiggyBank.CurrentDiamond, row.Diamond_Min);
}

TEST_F(StoreRecords, RefillsTheBlackMarketAndResetsThePurchaseEvent) {
    for (int day = 0; day < 50; day++) {
        Save::BlackMarket.RefreshItems();
        auto& items = Save::BlackMarket.BlackMarketItems;
        ASSERT_EQ(items.size(), 6u);
        for (int i = 0; i < 6; i++) {
            EXPECT_EQ(items[i].Id, i);
            EXPECT_EQ(items[i].IsAds, i < 2);
            EXPECT_NE(items[i].GetReward(), LootData());
            if (i > 0)
                EXPECT_LE(std::ranges::count(Save::BlackMarket.duplicate, Save::BlackMarket.duplicate[i - 1]), 2);
        }
    }
    auto& spending = Save::PurchaseEventSave;
    for (int i = 0; i < 3; i++) spending.SetDataPurchase("com.brevix.quarlo.plenth.gem_0");
    const float price = Base::Product["com.brevix.quarlo.plenth.gem_0"].Price;
    EXPECT_TRUE(spending.HasSpent(3 * price));
    EXPECT_FALSE(spending.HasSpent(3 * price + .01f)) << "a missing cent counts";
    spending.ClaimPurchaseReward(spending.PurchaseItemSaves.at(0).Id);
    Clock::AdvanceSimulatedClocks(Tuning().LootTimePurchaseEvent * 60 + 1);
    spending.Fix();
    EXPECT_EQ(spending.MoneyPurchased, 0);
    EXPECT_FALSE(spending.PurchaseItemSaves.at(0).ISClaimed);
}
