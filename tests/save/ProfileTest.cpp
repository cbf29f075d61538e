#include "tests/support/Profile.h"

#include <unistd.h>

#include <filesystem>
#include <random>

#include "content/store/Daily.h"
#include "engine/base/Files.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "engine/device/Task.h"
#include "framework/GameManager.h"
#include "framework/Settings.h"
#include "framework/UnbiasedTime.h"
#include "framework/storage/JsonSerializer.h"
#include "framework/storage/SimpleEncoder.h"
#include "save/DatasaveManager.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RecordList.h"
#include "save/RemoteConfig.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Titan.h"
#include "save/player/Banners.h"
#include "save/player/Chests.h"
#include "save/player/DailyLimits.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Offers.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/Tutorial.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/quests/Achievement.h"
#include "save/quests/Daily.h"
#include "save/quests/Quest.h"
#include "save/quests/Rookie.h"
#include "save/storage/CloudCopy.h"
#include "save/storage/DamagedRecords.h"
#include "save/store/BlackMarket.h"
#include "save/store/IdleReward.h"
#include "save/store/PurchaseEvent.h"

namespace {
using DatasaveManager::GetStorageKey;
uint64_t& GetCoins() { return Save::User.Currency[CurrencyType::Coin]; }

// Returns the decrypted text of a stored record.
std::string GetStoredText(const std::string& name) {
    return SimpleEncoder(GetSetting("SavePassword")).Decode(Preferences::GetText(GetStorageKey(*FindRecord(name))));
}
}  // namespace

TEST_F(Profile, StoresAllRecordsOfANewPlayer) {
    for (auto& record : GetAllRecords()) EXPECT_TRUE(Preferences::HasKey(GetStorageKey(record))) << record.StorageKey;
    EXPECT_EQ(GetStoredText("LuckyWheel"),
              "\uFEFF{\"key\":\"LuckyWheel\",\"SpinCount\":0,\"$type\":\"LuckyWheelSave\"}");
    EXPECT_NE(GetStoredText("Pet").find("\"Dictionary\":{}"), std::string::npos) << GetStoredText("Pet");
    EXPECT_NE(GetStoredText("SBanner").find("\"Banner\":null"), std::string::npos) << GetStoredText("SBanner");
    EXPECT_NE(GetStoredText("RemoteConfig").find("{\"ab_21_4\":\"1\",\"ab_count_level_tier1\":"), std::string::npos);
    EXPECT_EQ(GetCoins(), 1000u);
    auto before = ReadRecords();
    Start();
    EXPECT_EQ(GetChangedRecords(before), std::set<std::string>());
}

TEST_F(Profile, KeepsPurchasesAndRewardsAfterARestart) {
    Save::User.SubtractCurrency(CurrencyType::Coin, 400);
    Utils::Loot({EquipmentData{20, RarityEquipment::Epic}, {LootType::Hero, 5}, {LootType::Pumpkin, 7}}, "Shop");
    Step();
    auto before = ReadRecords();
    Start();
    EXPECT_EQ(GetChangedRecords(before), std::set<std::string>{"Tutorial"}) << "lessons about known topics are skipped";
    EXPECT_EQ(GetCoins(), 600u);
    EXPECT_EQ(Save::Equipment.Dictionary.at(0).Rarity, RarityEquipment::Epic);
    EXPECT_EQ(Save::Hero.Skin, 5) << "a won hero must replace the first one";
    EXPECT_EQ(Save::Halloween.Pumpkin, 7);
    EXPECT_EQ(Save::Achievement.DicDataAchievement[AchievementType::UseCoin].Current, 400u);
}

TEST_F(Profile, CrashCannotSeparateAPriceFromItsGoods) {
    int bought = 0, writes = 0;
    for (int n = 1; bought == 0 && n < 20; n++, writes++) {
        Preferences::SimulateCrashInWrite(n);
        Utils::Loot({EquipmentData{20, RarityEquipment::Epic}}, "Shop");
        Save::User.SubtractCurrency(CurrencyType::Coin, 400);
        Step();
        EXPECT_EQ(Preferences::HasSimulatedCrashOccurred(), n == 1);
        Start();
        bought = int(Save::Equipment.Dictionary.size());
        EXPECT_EQ(GetCoins(), 1000u - 400 * bought) << "crashed in write " << n;
        EXPECT_EQ(Save::Achievement.DicDataAchievement[AchievementType::UseCoin].Current, 400u * bought);
    }
    EXPECT_EQ(writes, 2) << "a purchase must be a single write";
}

TEST_F(Profile, WritesChangesBeforeTheNextFrame) {
    Tasks::RunOnMainThread([] {
        Save::User.CompleteZone(0);
        Save::MarkRecordsChanged();
    });
    Step();
    Start();
    EXPECT_TRUE(Save::User.HasCompletedZone(0));
}

TEST_F(Profile, PostsTheRecordsChangedEventAtMostOncePerStep) {
    auto countPosts = [this](const std::function<void()>& change) {
        long before = On::RecordsChanged.PostCount;
        change();
        Step();
        return On::RecordsChanged.PostCount - before;
    };
    countPosts(Save::MarkRecordsChanged);  // writes all changes that are left from the start
    EXPECT_EQ(countPosts(Save::MarkRecordsChanged), 0);
    auto changeTwo = [] {
        GetCoins() = 7;
        Save::Hero.SetPerHp(.5f);
        Save::MarkRecordsChanged();
    };
    EXPECT_EQ(countPosts(changeTwo), 1);
    EXPECT_EQ(countPosts(changeTwo), 0);
}

TEST_F(Profile, WritesPendingChangesAfterADiskFailure) {
    Preferences::SimulateFailure(Preferences::SimulatedFailure::Full);
    GetCoins() = 5;
    Save::Hero.SetPerHp(.5f);
    Save::Hero.Save();
    EXPECT_FALSE(DatasaveManager::FlushPendingWrites());
    EXPECT_TRUE(Preferences::HasUnsavedChanges());

    Preferences::SimulateFailure(Preferences::SimulatedFailure::None);
    EXPECT_TRUE(DatasaveManager::FlushPendingWrites());
    EXPECT_FALSE(Preferences::HasUnsavedChanges());
    Start();
    EXPECT_EQ(GetCoins(), 5u);
    EXPECT_EQ(Save::Hero.PerHp, .5f);
}

TEST_F(Profile, SkipsUnknownRewards) {
    Utils::Loot({{LootType::Hero, -1}, {LootType::Pet, 99}, {CurrencyType::Coin, 5}}, "Shop");
    EXPECT_EQ(Save::Skin.Dictionary.size(), 1u);
    EXPECT_EQ(Save::Hero.Skin, 0);
    EXPECT_EQ(Save::Hero.Pet, -1);
    EXPECT_EQ(GetCoins(), 1005u);
}

TEST_F(Profile, ChristmasPassContinuesAcrossTheNewYear) {
    SetTime(DateTime(2026, 12, 20, 8));
    Start();
    Save::Christmas.BuyPremium();
    Save::Christmas.AddGiftBox(900);
    Save::MarkRecordsChanged();
    Step();
    for (int day = 21; day <= 31 + 5; day++) {
        Clock::AdvanceSimulatedClocks(86400);
        Start();
        ASSERT_TRUE(Save::Christmas.BoughtPremium && Save::Christmas.GiftBox == 900) << "on day " << day;
    }
    Clock::AdvanceSimulatedClocks(349 * 86400);
    Start();
    EXPECT_EQ(Save::Christmas.GiftBox, 0) << "the next Christmas must start from zero";
}

TEST_F(Profile, ResetsDailyLimitsAfterExactlyOneDay) {
    int energyDeals = Save::BonusEnergy.GetRemainingClaims(BuyEnergyType::Ads);
    Save::User.CompleteZone(0);
    for (auto& record : GetAllRecords())
        if (auto* limit = dynamic_cast<DailyLimitSave*>(&record.Record))
            EXPECT_TRUE(limit->UseDailyClaim(BuyEnergyType::Ads));
    Save::Daily.Accept(0);
    Save::DailyGift.ClaimItem(0);
    Save::BattleFood.SubtractHeart();
    Save::Halloween.SubtractHeart();
    Save::Christmas.SubtractHeart();
    Save::Titan.SubtractEnergy();
    Save::NewHeroMode.SubtractEnergy();
    Save::NewVipMember.BuyNormal({"it", UnbiasedTime::UtcNow()});
    Save::NewVipMember.GetDailyRewardNormal();
    MissionManager::AddPlayBattleMission();
    GetCoins() = 77;
    Step();
    Start();

    auto before = ReadRecords();
    Clock::AdvanceSimulatedClocks(23.9 * 3600);
    Start();
    EXPECT_EQ(Save::Daily.Select, 0) << "the reset must wait for 24 hours";
    Clock::AdvanceSimulatedClocks(1.1 * 3600);
    Start();
    EXPECT_EQ(GetChangedRecords(before), (std::set<std::string>{"General",
                                                                "User",
                                                                "Daily",
                                                                "DailyGift",
                                                                "QuestDaily",
                                                                "Achievement",
                                                                "BattleFood",
                                                                "BlackMarket",
                                                                "Halloween",
                                                                "Rookie",
                                                                "Christmas",
                                                                "Titan",
                                                                "DailyBoss",
                                                                "NewHeroMode",
                                                                "BonusEnergy",
                                                                "IdleReward",
                                                                "QuickClaimDouble",
                                                                "DailyGem",
                                                                "DailyCoin",
                                                                "NewVipMember",
                                                                "TicketTitan",
                                                                "TicketPizza",
                                                                "TicketNewHero",
                                                                "BossHunterTicket",
                                                                "BonusTicketHalloween",
                                                                "MissionBingoSave",
                                                                "WheelOfFortuneMissionSave",
                                                                "WheelOfFortuneBonusCoinCollectionSave"}));
    EXPECT_EQ(GetCoins(), 77u);
    EXPECT_EQ(Save::Daily.Select, 1);
    EXPECT_EQ(Save::BonusEnergy.GetRemainingClaims(BuyEnergyType::Ads), energyDeals);
    EXPECT_EQ(Save::QuestDaily.DicQuestDailyValue[DailyQuestType::PlayBattle], 0);
    EXPECT_EQ(Save::BattleFood.Heart, 3);

    before = ReadRecords();
    Start();
    EXPECT_EQ(GetChangedRecords(before), std::set<std::string>{"User"})
        << "the reset must run once; only the time of full energy changes";
}

TEST_F(Profile, ChangingTheClockGrantsNothing) {
    for (double days : {-365., 800., -435.}) {
        auto before = ReadRecords();
        Clock::ShiftSimulatedDeviceClock(days * 86400);
        Start();
        EXPECT_EQ(GetChangedRecords(before), std::set<std::string>()) << "after " << days << " days";
    }
}

// The device restarts with a wrong clock, and no time server can be reached.
TEST_F(Profile, RecoversFromAWrongClock) {
    HasTimeServer = false;
    auto startWithClock = [this](double days) {
        Clock::ShiftSimulatedDeviceClock(days * 86400);
        Clock::SimulateReboot();
        Start();
    };
    Save::NewVipMember.BuyNormal({"it", UnbiasedTime::UtcNow()});
    Step();
    startWithClock(400);
    EXPECT_TRUE(Save::NewVipMember.IsBoughtNormal);

    Save::User.CompleteZone(0);
    Save::IdleReward.SetLastTimeIdleReward();
    Save::NewVipMember.BuyPremium({"it", UnbiasedTime::UtcNow()});
    Save::VipMember.AddPurchase({"it", UnbiasedTime::UtcNow()});
    Save::DailyGift.ClaimItem(0);
    while (Save::Chest.GetRemainingFreeOpenings(ChestType::Silver) > 0) Save::Chest.UseFreeOpening(ChestType::Silver);
    Save::BlackMarket.AddRefreshCount();
    EXPECT_TRUE(Save::BonusEnergy.UseDailyClaim(BuyEnergyType::Ads));
    int deals = Save::BonusEnergy.GetRemainingClaims(BuyEnergyType::Ads);
    Step();
    startWithClock(-400);
    EXPECT_TRUE(Save::NewVipMember.IsBoughtNormal);
    EXPECT_EQ(Save::BonusEnergy.GetRemainingClaims(BuyEnergyType::Ads), deals) << "must not grant a second day";
    EXPECT_FALSE(Save::VipMember.HasReward());

    UnbiasedTime::SetServerTime(UnbiasedTime::UtcNow());
    DatasaveManager::Fix();
    Step();
    Clock::AdvanceSimulatedClocks(86400);
    Start();
    EXPECT_TRUE(Save::IdleReward.HasReachedMaxReward());
    EXPECT_TRUE(Save::VipMember.HasReward());
    EXPECT_TRUE(Save::Rookie.IsActive());
    EXPECT_EQ(Save::Rookie.Day, 1);
    EXPECT_EQ(Save::DailyGift.GetRemainingClaims(0), Base::DailyGift[0].Limit);
    EXPECT_EQ(Save::Chest.GetRemainingFreeOpenings(ChestType::Silver),
              ChestsSave::GetFreeOpeningsPerDay(ChestType::Silver));
    EXPECT_EQ(Save::BlackMarket.RefreshCount, 0);
    EXPECT_GT(Save::BonusEnergy.GetRemainingClaims(BuyEnergyType::Ads), deals);
    Clock::AdvanceSimulatedClocks(30 * 86400);
    Start();
    EXPECT_FALSE(Save::NewVipMember.IsBoughtPremium)
        << "with a confirmed time, the card must end after the paid duration";
}

// The purchase is stored after a restart, before the clock has saved its own state.
TEST_F(Profile, CorrectsThePurchaseTimeEvenRightAfterARestart) {
    Clock::ShiftSimulatedDeviceClock(12 * 3600);
    Clock::SimulateReboot();
    const DateTime truth = *Clock::GetSimulatedTime();
    Save::NewVipMember.BuyPremium({"it", UnbiasedTime::UtcNow()});
    Clock::AdvanceSimulatedClocks(1);
    Step();
    UnbiasedTime::SetServerTime(*Clock::GetSimulatedTime());
    EXPECT_EQ((Save::NewVipMember.Premium.at(0).PaidAt - truth).Hours(), 0);
}

TEST_F(Profile, GrantsOneGiftPerDayDespiteChangedClocks) {
    DateTime truth = UnbiasedTime::UtcNow();
    UnbiasedTime::SetServerTime(truth);
    HasTimeServer = false;
    NewVipMemberSave& card = Save::NewVipMember;
    card.BuyPremium({"it", UnbiasedTime::UtcNow()});
    Step();
    int gifts = 0;
    for (int day = 0; day < 40; day++) {
        if (card.CanClaimPremiumGift()) {
            card.GetDailyRewardPremium();
            gifts++;
        }
        Step();
        Clock::ShiftSimulatedDeviceClock(86400);
        Clock::SimulateReboot();
        Start();
    }
    EXPECT_EQ(gifts, MembershipPurchase::Length.Days());
    UnbiasedTime::SetServerTime(truth);
    DatasaveManager::Fix();
    Step();
    Clock::AdvanceSimulatedClocks(86400);
    Start();
    EXPECT_FALSE(card.CanClaimPremiumGift()) << "the gift of this day was already claimed";
}

TEST_F(Profile, RemembersTheLastVisit) {
    const TimeSpan minute = TimeSpan::FromMinutes(1);
    auto playForMinutes = [](double minutes) {
        for (; minutes > 0; minutes--) {
            Clock::AdvanceSimulatedClocks(60 * std::min(minutes, 1.));
            UnbiasedTime::SaveCurrentTimeIfMinutePassed();
        }
        Preferences::Flush();
    };
    EXPECT_EQ(UnbiasedTime::GetLastVisitTime(), UnbiasedTime::UtcNow()) << "a new device has no earlier visit";
    playForMinutes(10);
    const DateTime last = UnbiasedTime::UtcNow();
    Clock::AdvanceSimulatedClocks(21 * 86400);
    Clock::SimulateReboot();
    Start();
    EXPECT_LE(last - UnbiasedTime::GetLastVisitTime(), minute) << "after three weeks and an answer of the time server";
    playForMinutes(.5);
    Clock::AdvanceSimulatedClocks(600);
    Start();
    EXPECT_LE(last - UnbiasedTime::GetLastVisitTime(), minute) << "a visit of half a minute must not count";
    playForMinutes(3);
    const DateTime shortVisit = UnbiasedTime::UtcNow();
    Clock::AdvanceSimulatedClocks(86400);
    Start();
    EXPECT_LE(shortVisit - UnbiasedTime::GetLastVisitTime(), minute) << "a visit of three minutes must count";
    playForMinutes(10);
    EXPECT_EQ(UnbiasedTime::GetLastVisitTime(), UnbiasedTime::UtcNow());
}

TEST_F(Profile, ResettingTheClockEndsNoPeriods) {
    HasTimeServer = false;
    Save::User.CompleteZone(0);
    Save::Rookie.OnMenuOpened();
    Save::PurchaseEventSave.MoneyPurchased = 5;
    Save::NewHeroMode.heroModeSave.Medal = 7;
    Step();
    DateTime before = UnbiasedTime::UtcNow();
    Clock::ShiftSimulatedDeviceClock(-20 * 365 * 86400.);
    Clock::SimulateReboot();
    Start();
    EXPECT_TRUE(Save::Rookie.IsActive());
    EXPECT_EQ(Save::Rookie.Day, 0);
    UnbiasedTime::SetServerTime(before);  // the time server answers only after the start
    DatasaveManager::Fix();
    EXPECT_TRUE(Save::Rookie.IsActive());
    EXPECT_EQ(Save::PurchaseEventSave.MoneyPurchased, 5);
    EXPECT_EQ(Save::NewHeroMode.heroModeSave.Medal, 7);
}

TEST_F(Profile, ResetsOnlyDamagedRecordsAndKeepsTheirText) {
    Utils::Loot({EquipmentData{20, RarityEquipment::Epic}, {LootType::Hero, 5}}, "Shop");
    Step();
    SimpleEncoder encoder(GetSetting("SavePassword"));
    std::string cutOff = Preferences::GetText(GetStorageKey(GetAllRecords()[0])).substr(0, 70);
    std::string kinds[] = {cutOff, encoder.Encode("{\"Currency\":"), encoder.Encode("[1,2]")};
    for (size_t first = 0; first < 5; first++) {
        std::vector<std::string> names;
        for (size_t i = first; i < GetAllRecords().size(); i += 5) {
            Preferences::Set(GetStorageKey(GetAllRecords()[i]), kinds[i % 3]);
            names.push_back(GetAllRecords()[i].Name);
        }
        Preferences::Flush();
        Start();
        EXPECT_EQ(DamagedRecords::GetRecordNames(), names);
        for (size_t i = first; i < GetAllRecords().size(); i += 5) {
            auto& record = GetAllRecords()[i];
            EXPECT_TRUE(IsArchived(record.StorageKey, kinds[i % 3])) << record.StorageKey;
            EXPECT_TRUE(GetStoredText(record.Name).ends_with("\"$type\":\"" + record.ClassName + "\"}"));
        }
        EXPECT_TRUE(DamagedRecords::ConsumeDataLossNotification());
        EXPECT_FALSE(DamagedRecords::ConsumeDataLossNotification()) << "the player must be notified once";
        DamagedRecords::Clear();
        EXPECT_EQ(Save::Equipment.Dictionary.size(), first) << "other records must be unchanged";
        Utils::Loot({EquipmentData{20, RarityEquipment::Epic}}, "Shop");
        Step();
    }
    auto& firstRecord = GetAllRecords()[0];
    Preferences::Set(GetStorageKey(firstRecord), kinds[1]);
    Preferences::Flush();
    Start();
    EXPECT_TRUE(IsArchived(firstRecord.StorageKey, kinds[0]) && IsArchived(firstRecord.StorageKey, kinds[1]));
}

// The records are stored in two identical files. If one of them is damaged, the game must restore all records from the
// other one. The next start must succeed as well.
TEST_F(Profile, RestoresAllRecordsFromADamagedFile) {
    Utils::Loot({EquipmentData{20, RarityEquipment::Epic}, {LootType::Hero, 5}}, "Shop");
    GetCoins() = 77;
    Step();
    Start();
    const auto before = ReadRecords();
    std::mt19937 random(3);
    for (int round = 0; round < 30; round++) {
        Preferences::Close();
        const std::string damagedFile = file + (round % 2 ? ".twin" : "");
        std::string contents = *ReadFile(damagedFile);
        size_t offset = random() % contents.size(),
               size = std::min<size_t>(1 + random() % 9000, contents.size() - offset);
        if (round % 3 == 0) contents.resize(offset);
        else if (round % 3 == 1) contents.replace(offset, size, size, char(random()));
        else contents[offset] ^= 1 << random() % 8;
        ASSERT_TRUE(WriteFile(damagedFile, contents));
        for (int start = 0; start < 2; start++) {
            Start();
            EXPECT_EQ(DamagedRecords::GetRecordNames(), std::vector<std::string>()) << "round " << round;
            EXPECT_EQ(GetChangedRecords(before), std::set<std::string>()) << "round " << round;
        }
    }
}

// If both files are damaged, the loaded records can be from different days. The game must not replace the cloud save
// before the player has decided whether to restore it.
TEST_F(Profile, TwoDamagedFilesCountAsDataLossUntilThePlayerChoosesASavedGame) {
    GetCoins() = 77;
    Save::MarkRecordsChanged();
    Step();
    Preferences::Close();
    for (const char* end : {"", ".twin"}) {
        std::string bytes = *ReadFile(file + end);
        bytes[bytes.find("Seal") + 4] ^= 1;
        ASSERT_TRUE(WriteFile(file + end, bytes));
    }
    for (int start = 0; start < 2; start++) {
        Start();
        EXPECT_EQ(GetCoins(), 77u);
        EXPECT_EQ(DamagedRecords::GetRecordNames(), std::vector<std::string>());
        EXPECT_TRUE(DamagedRecords::HasLostSavedData());
    }
    DamagedRecords::Clear();
    Preferences::Flush();
    Start();
    EXPECT_FALSE(DamagedRecords::HasLostSavedData());
}

TEST_F(Profile, RejectsTheTextOfAnotherRecord) {
    GetCoins() = 77;
    Save::Pet.Open(1, false);
    Step();
    Preferences::Set(GetStorageKey(*FindRecord("Pet")), Preferences::GetText(GetStorageKey(*FindRecord("Skin"))));
    Preferences::Flush();
    Start();
    EXPECT_EQ(DamagedRecords::GetRecordNames(), std::vector<std::string>{"Pet"});
    EXPECT_EQ(GetCoins(), 77u);
}

TEST_F(Profile, DoesNotRepeatOldConversionsIfTheirCompletionFlagsAreLost) {
    Save::Equipment.Open(20, RarityEquipment::Epic2, 0);
    Save::Offer.Open(OfferType::Ultimate).BuySuccess();
    Save::MarkRecordsChanged();
    Step();
    for (const char* mark : {"1.5.3", "2.1.0", "2.1.1", "IsOldUser411", "IsOldUser", "SavePath"})
        Preferences::Delete(mark);
    Preferences::Flush();
    Start();
    EXPECT_EQ(Save::Equipment.Dictionary.at(0).Rarity, RarityEquipment::Epic2);
    EXPECT_TRUE(Save::Offer.Dictionary.contains(OfferType::Ultimate));
}

TEST_F(Profile, RepairsIncompleteBingoCards) {
    Save::Bingo.BingoItems.resize(7);
    Save::Bingo.BingoItems[3].ISClaimed = true;
    Save::Bingo.BingoItems[5].Id = 99;
    auto drawn = Save::Bingo.BingoItems[3].Id;
    Save::MarkRecordsChanged();
    Step();
    Start();
    std::set<int> numbers;
    for (auto& cell : Save::Bingo.BingoItems) numbers.insert(cell.Id);
    EXPECT_EQ(numbers.size(), 25u);
    EXPECT_EQ(Save::Bingo.BingoItems.size(), 25u);
    EXPECT_EQ(*numbers.rbegin(), 25);
    EXPECT_TRUE(Save::Bingo.GetBingo(drawn)->ISClaimed);
}

TEST_F(Profile, LoadsACloudSaveCompletelyOrNotAtAll) {
    Utils::Loot({EquipmentData{20, RarityEquipment::Epic}, {LootType::Hero, 5}}, "Shop");
    Save::User.CompleteZone(0);
    Step();
    Start();
    auto savedState = ReadRecords();
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    EXPECT_EQ(std::ranges::count_if(copy, [](auto& member) { return !member.second.empty(); }),
              GetAllRecords().size() - 1);
    EXPECT_FALSE(copy.contains("RemoteConfig") && !copy["RemoteConfig"].empty());
    EXPECT_TRUE(copy["User"].starts_with("\uFEFF{\"key\":\"User\",\"Currency\":{\"Coin\":1000,")) << copy["User"];
    EXPECT_EQ(copy["User"].find("$type"), std::string::npos);

    GetCoins() = 1;
    Save::Equipment.Dictionary.clear();
    Save::RemoteConfig.Configs["ab_tutorial"] = "0";
    auto currentState = ReadRecords();
    UserDataCloud broken = copy;
    broken["Titan"] = "{\"Point\":";
    EXPECT_FALSE(DatasaveManager::OverwriteCurrentUserData(broken));
    EXPECT_EQ(GetChangedRecords(currentState), std::set<std::string>());

    EXPECT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    EXPECT_EQ(GetChangedRecords(savedState), std::set<std::string>{"RemoteConfig"})
        << "records outside the cloud save must stay";
    Step();
    auto restored = ReadRecords();
    Start();
    EXPECT_EQ(GetChangedRecords(restored), std::set<std::string>());
}

TEST_F(Profile, CombinesThrottledSaveRequests) {
    auto stored = [] { return Preferences::GetText(GetStorageKey(*FindRecord("Bingo"))); };
    auto requestSave = [&](int draws) {
        Save::Bingo.NumberMilestone = draws;
        Save::Bingo.StackSave(30);
        Step();
        return stored();
    };
    std::string first = requestSave(1);
    EXPECT_EQ(requestSave(2), first);
    EXPECT_EQ(requestSave(3), first);
    for (int i = 0; i < 31 * 60; i++) Step();
    EXPECT_NE(stored(), first);
    Start();
    EXPECT_EQ(Save::Bingo.NumberMilestone, 3) << "the last request must not be lost";
}

// The first versions stored records as files in a folder. Later versions stored them in the preferences, with the
// folder as the key prefix.
TEST_F(Profile, MovesRecordsOfTheFirstVersions) {
    const std::string folder = testing::TempDir() + "first-version-" + std::to_string(getpid()),
                      store = folder + "/store";
    const std::string inBase64 = SimpleEncoder(GetSetting("SavePassword")).Encode("eyJDdXJTdGVwIjogN30=");
    auto start = [&folder] {
        DatasaveManager::BeforeInit(folder);
        DatasaveManager::AfterInit();
        return Save::Tutorial.CurStep;
    };
    for (bool inFiles : {true, false})
        for (bool isStoreDamaged : {false, true}) {
            Preferences::Close();
            std::filesystem::remove_all(folder);
            std::filesystem::create_directories(folder);
            if (inFiles) ASSERT_TRUE(WriteFile(folder + "/Save/Tutorial", inBase64));
            if (isStoreDamaged) ASSERT_TRUE(WriteFile(store, ""));
            ASSERT_TRUE(Preferences::Open(store));
            if (!inFiles) Preferences::Set(folder + "/Save/Tutorial", inBase64);
            Preferences::Flush();

            Preferences::SimulateCrashInWrite(1);
            EXPECT_EQ(start(), 7);
            ASSERT_TRUE(Preferences::Open(store));
            EXPECT_EQ(start(), 7) << "an interrupted first start must not lose records";
            ASSERT_TRUE(Preferences::Open(store));
            EXPECT_EQ(start(), 7);
            EXPECT_NE(GetStoredText("Tutorial").find("\"CurStep\":7"), std::string::npos);
            EXPECT_EQ(DamagedRecords::GetRecordNames().empty(), !isStoreDamaged)
                << "a damaged store may have contained newer records";
        }
    Preferences::Close();
    std::filesystem::remove_all(folder);
}
