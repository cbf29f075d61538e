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
using DatasaveManager::GetKey;
uint64_t& Coins() { return Save::User.Currency[CurrencyType::Coin]; }

// What is stored of a record, in clear.
std::string Stored(const std::string& name) {
    return SimpleEncoder(GetSetting("SavePassword")).Decode(Preferences::GetText(GetKey(*FindRecord(name))));
}
}  // namespace

TEST_F(Profile, ANewPlayerIsKeptInARecordOfEachKind) {
    for (auto& record : GetAllRecords()) EXPECT_TRUE(Preferences::HasKey(GetKey(record))) << record.Key;
    EXPECT_EQ(Stored("LuckyWheel"), "\uFEFF{\"key\":\"LuckyWheel\",\"SpinCount\":0,\"$type\":\"LuckyWheelSave\"}");
    EXPECT_NE(Stored("Pet").find("\"Dictionary\":{}"), std::string::npos) << Stored("Pet");
    EXPECT_NE(Stored("SBanner").find("\"Banner\":null"), std::string::npos) << Stored("SBanner");
    EXPECT_NE(Stored("RemoteConfig").find("{\"ab_21_4\":\"1\",\"ab_count_level_tier1\":"), std::string::npos);
    EXPECT_EQ(Coins(), 1000u);
    auto before = Read();
    Start();
    EXPECT_EQ(ChangedSince(before), std::set<std::string>());
}

TEST_F(Profile, WhatIsSpentAndWonIsThereAfterARestart) {
    Save::User.SubtractCurrency(CurrencyType::Coin, 400);
    Utils::Loot({EquipmentData{20, RarityEquipment::Epic}, {LootType::Hero, 5}, {LootType::Pumpkin, 7}}, "Shop");
    Step();
    auto before = Read();
    Start();
    EXPECT_EQ(ChangedSince(before), std::set<std::string>{"Tutorial"}) << "it need not teach any more what he has done";
    EXPECT_EQ(Coins(), 600u);
    EXPECT_EQ(Save::Equipment.Dictionary.at(0).Rarity, RarityEquipment::Epic);
    EXPECT_EQ(Save::Hero.Skin, 5) << "a hero that is won takes the place of the first one";
    EXPECT_EQ(Save::Halloween.Pumpkin, 7);
    EXPECT_EQ(Save::Achievement.DicDataAchievement[AchievementType::UseCoin].Current, 400u);
}

TEST_F(Profile, KilledInAnyWriteAPriceAndItsGoodsStayTogether) {
    int bought = 0, writes = 0;
    for (int n = 1; bought == 0 && n < 20; n++, writes++) {
        Preferences::SimulateCrashInWrite(n);
        Utils::Loot({EquipmentData{20, RarityEquipment::Epic}}, "Shop");
        Save::User.SubtractCurrency(CurrencyType::Coin, 400);
        Step();
        EXPECT_EQ(Preferences::HasSimulatedCrash(), n == 1);
        Start();
        bought = int(Save::Equipment.Dictionary.size());
        EXPECT_EQ(Coins(), 1000u - 400 * bought) << "killed in write " << n;
        EXPECT_EQ(Save::Achievement.DicDataAchievement[AchievementType::UseCoin].Current, 400u * bought);
    }
    EXPECT_EQ(writes, 2) << "one purchase is one write";
}

TEST_F(Profile, WhatAStepChangesIsWrittenBeforeItsPictureIsDrawn) {
    Tasks::RunOnMainThread([] {
        Save::User.CompleteZone(0);
        Save::MarkChanged();
    });
    Step();
    Start();
    EXPECT_TRUE(Save::User.HasCompleted(0));
}

TEST_F(Profile, AStepInWhichRecordsHaveChangedSaysSoOnce) {
    auto tells = [this](const std::function<void()>& change) {
        long before = On::RecordsChanged.Posts;
        change();
        Step();
        return On::RecordsChanged.Posts - before;
    };
    tells(Save::MarkChanged);  // whatever the start has left to write
    EXPECT_EQ(tells(Save::MarkChanged), 0);
    auto changeTwo = [] {
        Coins() = 7;
        Save::Hero.SetPerHp(.5f);
        Save::MarkChanged();
    };
    EXPECT_EQ(tells(changeTwo), 1);
    EXPECT_EQ(tells(changeTwo), 0);
}

TEST_F(Profile, ADiskThatRefusesLosesNothingOnceItWorksAgain) {
    Preferences::SimulateFailure(Preferences::SimulatedFailure::Full);
    Coins() = 5;
    Save::Hero.SetPerHp(.5f);
    Save::Hero.Save();
    EXPECT_FALSE(DatasaveManager::WriteNow());
    EXPECT_TRUE(Preferences::HasUnsavedChanges());

    Preferences::SimulateFailure(Preferences::SimulatedFailure::None);
    EXPECT_TRUE(DatasaveManager::WriteNow());
    EXPECT_FALSE(Preferences::HasUnsavedChanges());
    Start();
    EXPECT_EQ(Coins(), 5u);
    EXPECT_EQ(Save::Hero.PerHp, .5f);
}

TEST_F(Profile, RewardsThatNoTableHasAreLeftOut) {
    Utils::Loot({{LootType::Hero, -1}, {LootType::Pet, 99}, {CurrencyType::Coin, 5}}, "Shop");
    EXPECT_EQ(Save::Skin.Dictionary.size(), 1u);
    EXPECT_EQ(Save::Hero.Skin, 0);
    EXPECT_EQ(Save::Hero.Pet, -1);
    EXPECT_EQ(Coins(), 1005u);
}

TEST_F(Profile, TheChristmasPassLastsOverTheTurnOfTheMonth) {
    GoTo(DateTime(2026, 12, 20, 8));
    Start();
    Save::Christmas.BuyPremium();
    Save::Christmas.AddGiftBox(900);
    Save::MarkChanged();
    Step();
    for (int day = 21; day <= 31 + 5; day++) {
        Clock::AdvanceSimulation(86400);
        Start();
        ASSERT_TRUE(Save::Christmas.BoughtPremium && Save::Christmas.GiftBox == 900) << "on day " << day;
    }
    Clock::AdvanceSimulation(349 * 86400);
    Start();
    EXPECT_EQ(Save::Christmas.GiftBox, 0) << "the next Christmas has come";
}

TEST_F(Profile, AfterADayExactlyTheDailyThingsBeginAnew) {
    int energyDeals = Save::BonusEnergy.GetRemaining(BuyEnergyType::Ads);
    Save::User.CompleteZone(0);
    for (auto& record : GetAllRecords())
        if (auto* limit = dynamic_cast<DailyLimitSave*>(&record.Record)) EXPECT_TRUE(limit->UseOne(BuyEnergyType::Ads));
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
    Coins() = 77;
    Step();
    Start();

    auto before = Read();
    Clock::AdvanceSimulation(23.9 * 3600);
    Start();
    EXPECT_EQ(Save::Daily.Select, 0) << "a day is 24 hours";
    Clock::AdvanceSimulation(1.1 * 3600);
    Start();
    EXPECT_EQ(ChangedSince(before), (std::set<std::string>{"General",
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
    EXPECT_EQ(Coins(), 77u);
    EXPECT_EQ(Save::Daily.Select, 1);
    EXPECT_EQ(Save::BonusEnergy.GetRemaining(BuyEnergyType::Ads), energyDeals);
    EXPECT_EQ(Save::QuestDaily.DicQuestDailyValue[DailyQuestType::PlayBattle], 0);
    EXPECT_EQ(Save::BattleFood.Heart, 3);

    before = Read();
    Start();
    EXPECT_EQ(ChangedSince(before), std::set<std::string>{"User"})
        << "a day begins once; only full energy notes the time";
}

TEST_F(Profile, ATurnedClockGivesNothing) {
    for (double days : {-365., 800., -435.}) {
        auto before = Read();
        Clock::ShiftDeviceClock(days * 86400);
        Start();
        EXPECT_EQ(ChangedSince(before), std::set<std::string>()) << "after " << days << " days";
    }
}

// The device is started again with its clock turned, and nobody else tells the time.
TEST_F(Profile, AWrongClockTakesNothingForLong) {
    HasTimeServer = false;
    auto startWithClock = [this](double days) {
        Clock::ShiftDeviceClock(days * 86400);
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
    Save::VipMember.Subscribe({"it", UnbiasedTime::UtcNow()});
    Save::DailyGift.ClaimItem(0);
    while (Save::Chest.GetFreeOpeningsLeft(ChestType::Silver) > 0) Save::Chest.UseFreeOpening(ChestType::Silver);
    Save::BlackMarket.AddRefreshCount();
    EXPECT_TRUE(Save::BonusEnergy.UseOne(BuyEnergyType::Ads));
    int deals = Save::BonusEnergy.GetRemaining(BuyEnergyType::Ads);
    Step();
    startWithClock(-400);
    EXPECT_TRUE(Save::NewVipMember.IsBoughtNormal);
    EXPECT_EQ(Save::BonusEnergy.GetRemaining(BuyEnergyType::Ads), deals) << "no second day";
    EXPECT_FALSE(Save::VipMember.HasReward());

    UnbiasedTime::SetServerTime(UnbiasedTime::UtcNow());
    DatasaveManager::Fix();
    Step();
    Clock::AdvanceSimulation(86400);
    Start();
    EXPECT_TRUE(Save::IdleReward.IsFull());
    EXPECT_TRUE(Save::VipMember.HasReward());
    EXPECT_TRUE(Save::Rookie.IsActive());
    EXPECT_EQ(Save::Rookie.Day, 1);
    EXPECT_EQ(Save::DailyGift.GetRemaining(0), Base::DailyGift[0].Limit);
    EXPECT_EQ(Save::Chest.GetFreeOpeningsLeft(ChestType::Silver), ChestsSave::GetFreeOpeningsPerDay(ChestType::Silver));
    EXPECT_EQ(Save::BlackMarket.RefreshCount, 0);
    EXPECT_GT(Save::BonusEnergy.GetRemaining(BuyEnergyType::Ads), deals);
    Clock::AdvanceSimulation(30 * 86400);
    Start();
    EXPECT_FALSE(Save::NewVipMember.IsBoughtPremium)
        << "once a server has told the time, it lasts no longer than was paid for";
}

// The purchase is stored before the clock first stores its own state after the restart.
TEST_F(Profile, CorrectsAPurchaseFromTheFirstMomentAfterARestart) {
    Clock::ShiftDeviceClock(12 * 3600);
    Clock::SimulateReboot();
    const DateTime truth = *Clock::GetSimulatedTime();
    Save::NewVipMember.BuyPremium({"it", UnbiasedTime::UtcNow()});
    Clock::AdvanceSimulation(1);
    Step();
    UnbiasedTime::SetServerTime(*Clock::GetSimulatedTime());
    EXPECT_EQ((Save::NewVipMember.Premium.at(0).Paid - truth).Hours(), 0);
}

TEST_F(Profile, NoDayGivesTwiceHoweverOftenTheClockIsTurned) {
    DateTime truth = UnbiasedTime::UtcNow();
    UnbiasedTime::SetServerTime(truth);
    HasTimeServer = false;
    NewVipMemberSave& card = Save::NewVipMember;
    card.BuyPremium({"it", UnbiasedTime::UtcNow()});
    Step();
    int gifts = 0;
    for (int day = 0; day < 40; day++) {
        if (card.HasPremiumGift()) {
            card.GetDailyRewardPremium();
            gifts++;
        }
        Step();
        Clock::ShiftDeviceClock(86400);
        Clock::SimulateReboot();
        Start();
    }
    EXPECT_EQ(gifts, PaidTerm::Length.Days());
    UnbiasedTime::SetServerTime(truth);
    DatasaveManager::Fix();
    Step();
    Clock::AdvanceSimulation(86400);
    Start();
    EXPECT_FALSE(card.HasPremiumGift()) << "that day has given already";
}

TEST_F(Profile, ADeviceKnowsWhenItWasLastUsed) {
    const TimeSpan minute = TimeSpan::FromMinutes(1);
    auto isUsedFor = [](double minutes) {
        for (; minutes > 0; minutes--) {
            Clock::AdvanceSimulation(60 * std::min(minutes, 1.));
            UnbiasedTime::SaveCurrentTimeEachMinute();
        }
        Preferences::Flush();
    };
    EXPECT_EQ(UnbiasedTime::GetLastVisitTime(), UnbiasedTime::UtcNow()) << "it is new";
    isUsedFor(10);
    const DateTime last = UnbiasedTime::UtcNow();
    Clock::AdvanceSimulation(21 * 86400);
    Clock::SimulateReboot();
    Start();
    EXPECT_LE(last - UnbiasedTime::GetLastVisitTime(), minute) << "three weeks off, and a time server has set it right";
    isUsedFor(.5);
    Clock::AdvanceSimulation(600);
    Start();
    EXPECT_LE(last - UnbiasedTime::GetLastVisitTime(), minute) << "he has only looked in";
    isUsedFor(3);
    const DateTime brief = UnbiasedTime::UtcNow();
    Clock::AdvanceSimulation(86400);
    Start();
    EXPECT_LE(brief - UnbiasedTime::GetLastVisitTime(), minute) << "he has taken his presents";
    isUsedFor(10);
    EXPECT_EQ(UnbiasedTime::GetLastVisitTime(), UnbiasedTime::UtcNow());
}

TEST_F(Profile, ADeviceThatForgotTheTimeEndsNothing) {
    HasTimeServer = false;
    Save::User.CompleteZone(0);
    Save::Rookie.CountVisit();
    Save::PurchaseEventSave.MoneyPurchased = 5;
    Save::NewHeroMode.heroModeSave.Medal = 7;
    Step();
    DateTime before = UnbiasedTime::UtcNow();
    Clock::ShiftDeviceClock(-20 * 365 * 86400.);
    Clock::SimulateReboot();
    Start();
    EXPECT_TRUE(Save::Rookie.IsActive());
    EXPECT_EQ(Save::Rookie.Day, 0);
    UnbiasedTime::SetServerTime(before);  // a time server answers only now
    DatasaveManager::Fix();
    EXPECT_TRUE(Save::Rookie.IsActive());
    EXPECT_EQ(Save::PurchaseEventSave.MoneyPurchased, 5);
    EXPECT_EQ(Save::NewHeroMode.heroModeSave.Medal, 7);
}

TEST_F(Profile, ADamagedRecordBeginsAnewAloneAndIsKeptAside) {
    Utils::Loot({EquipmentData{20, RarityEquipment::Epic}, {LootType::Hero, 5}}, "Shop");
    Step();
    SimpleEncoder encoder(GetSetting("SavePassword"));
    std::string cutOff = Preferences::GetText(GetKey(GetAllRecords()[0])).substr(0, 70);
    std::string kinds[] = {cutOff, encoder.Encode("{\"Currency\":"), encoder.Encode("[1,2]")};
    for (size_t first = 0; first < 5; first++) {
        std::vector<std::string> names;
        for (size_t i = first; i < GetAllRecords().size(); i += 5) {
            Preferences::Set(GetKey(GetAllRecords()[i]), kinds[i % 3]);
            names.push_back(GetAllRecords()[i].Name);
        }
        Preferences::Flush();
        Start();
        EXPECT_EQ(DamagedRecords::GetNames(), names);
        for (size_t i = first; i < GetAllRecords().size(); i += 5) {
            auto& record = GetAllRecords()[i];
            EXPECT_TRUE(IsKeptAside(record.Key, kinds[i % 3])) << record.Key;
            EXPECT_TRUE(Stored(record.Name).ends_with("\"$type\":\"" + record.Class + "\"}"));
        }
        EXPECT_TRUE(DamagedRecords::TakeNotification());
        EXPECT_FALSE(DamagedRecords::TakeNotification()) << "the player is told once";
        DamagedRecords::Clear();
        EXPECT_EQ(Save::Equipment.Dictionary.size(), first) << "the rest plays on";
        Utils::Loot({EquipmentData{20, RarityEquipment::Epic}}, "Shop");
        Step();
    }
    auto& again = GetAllRecords()[0];
    Preferences::Set(GetKey(again), kinds[1]);
    Preferences::Flush();
    Start();
    EXPECT_TRUE(IsKeptAside(again.Key, kinds[0]) && IsKeptAside(again.Key, kinds[1]));
}

// Whatever happens to the file, the game starts, and starts again.
TEST_F(Profile, ADamagedFileTakesNoRecord) {
    Utils::Loot({EquipmentData{20, RarityEquipment::Epic}, {LootType::Hero, 5}}, "Shop");
    Coins() = 77;
    Step();
    Start();
    const auto before = Read();
    std::mt19937 chance(3);
    for (int round = 0; round < 30; round++) {
        Preferences::Close();
        const std::string spoiled = file + (round % 2 ? ".twin" : "");
        std::string damaged = *ReadFile(spoiled);
        size_t at = chance() % damaged.size(), size = std::min<size_t>(1 + chance() % 9000, damaged.size() - at);
        if (round % 3 == 0) damaged.resize(at);
        else if (round % 3 == 1) damaged.replace(at, size, size, char(chance()));
        else damaged[at] ^= 1 << chance() % 8;
        ASSERT_TRUE(WriteFile(spoiled, damaged));
        for (int start = 0; start < 2; start++) {
            Start();
            EXPECT_EQ(DamagedRecords::GetNames(), std::vector<std::string>()) << "round " << round;
            EXPECT_EQ(ChangedSince(before), std::set<std::string>()) << "round " << round;
        }
    }
}

// It may hold records of two days. So it replaces no cloud copy unasked.
TEST_F(Profile, WhatWasPiecedTogetherCountsAsLostInPartUntilThePlayerHasChosen) {
    Coins() = 77;
    Save::MarkChanged();
    Step();
    Preferences::Close();
    for (const char* end : {"", ".twin"}) {
        std::string bytes = *ReadFile(file + end);
        bytes[bytes.find("Seal") + 4] ^= 1;
        ASSERT_TRUE(WriteFile(file + end, bytes));
    }
    for (int start = 0; start < 2; start++) {
        Start();
        EXPECT_EQ(Coins(), 77u);
        EXPECT_EQ(DamagedRecords::GetNames(), std::vector<std::string>());
        EXPECT_TRUE(DamagedRecords::HasPlayerRecords());
    }
    DamagedRecords::Clear();
    Preferences::Flush();
    Start();
    EXPECT_FALSE(DamagedRecords::HasPlayerRecords());
}

TEST_F(Profile, TheTextOfAnotherRecordIsNone) {
    Coins() = 77;
    Save::Pet.Open(1, false);
    Step();
    Preferences::Set(GetKey(*FindRecord("Pet")), Preferences::GetText(GetKey(*FindRecord("Skin"))));
    Preferences::Flush();
    Start();
    EXPECT_EQ(DamagedRecords::GetNames(), std::vector<std::string>{"Pet"});
    EXPECT_EQ(Coins(), 77u);
}

TEST_F(Profile, WhatOldVersionsChangedOnceIsNotDoneAgainWhenItsMarkIsLost) {
    Save::Equipment.Open(20, RarityEquipment::Epic2, 0);
    Save::Offer.Open(OfferType::Ultimate).BuySuccess();
    Save::MarkChanged();
    Step();
    for (const char* mark : {"1.5.3", "2.1.0", "2.1.1", "IsOldUser411", "IsOldUser", "SavePath"})
        Preferences::Delete(mark);
    Preferences::Flush();
    Start();
    EXPECT_EQ(Save::Equipment.Dictionary.at(0).Rarity, RarityEquipment::Epic2);
    EXPECT_TRUE(Save::Offer.Dictionary.contains(OfferType::Ultimate));
}

TEST_F(Profile, ABingoCardThatLacksCellsIsMadeWhole) {
    Save::Bingo.BingoItems.resize(7);
    Save::Bingo.BingoItems[3].ISClaimed = true;
    Save::Bingo.BingoItems[5].Id = 99;
    auto drawn = Save::Bingo.BingoItems[3].Id;
    Save::MarkChanged();
    Step();
    Start();
    std::set<int> numbers;
    for (auto& cell : Save::Bingo.BingoItems) numbers.insert(cell.Id);
    EXPECT_EQ(numbers.size(), 25u);
    EXPECT_EQ(Save::Bingo.BingoItems.size(), 25u);
    EXPECT_EQ(*numbers.rbegin(), 25);
    EXPECT_TRUE(Save::Bingo.GetBingo(drawn)->ISClaimed);
}

TEST_F(Profile, ACloudCopyIsTakenWholeOrNotAtAll) {
    Utils::Loot({EquipmentData{20, RarityEquipment::Epic}, {LootType::Hero, 5}}, "Shop");
    Save::User.CompleteZone(0);
    Step();
    Start();
    auto there = Read();
    UserDataCloud copy = DatasaveManager::NewUserDataCloud();
    EXPECT_EQ(std::ranges::count_if(copy, [](auto& member) { return !member.second.empty(); }),
              GetAllRecords().size() - 1);
    EXPECT_FALSE(copy.contains("RemoteConfig") && !copy["RemoteConfig"].empty());
    EXPECT_TRUE(copy["User"].starts_with("\uFEFF{\"key\":\"User\",\"Currency\":{\"Coin\":1000,")) << copy["User"];
    EXPECT_EQ(copy["User"].find("$type"), std::string::npos);

    Coins() = 1;
    Save::Equipment.Dictionary.clear();
    Save::RemoteConfig.Configs["ab_tutorial"] = "0";
    auto here = Read();
    UserDataCloud broken = copy;
    broken["Titan"] = "{\"Point\":";
    EXPECT_FALSE(DatasaveManager::OverwriteCurrentUserData(broken));
    EXPECT_EQ(ChangedSince(here), std::set<std::string>());

    EXPECT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
    EXPECT_EQ(ChangedSince(there), std::set<std::string>{"RemoteConfig"}) << "what the copy does not carry stays";
    Step();
    auto restored = Read();
    Start();
    EXPECT_EQ(ChangedSince(restored), std::set<std::string>());
}

TEST_F(Profile, ThrottledRequestsFoldIntoOne) {
    auto stored = [] { return Preferences::GetText(GetKey(*FindRecord("Bingo"))); };
    auto ask = [&](int draws) {
        Save::Bingo.NumberMilestone = draws;
        Save::Bingo.StackSave(30);
        Step();
        return stored();
    };
    std::string first = ask(1);
    EXPECT_EQ(ask(2), first);
    EXPECT_EQ(ask(3), first);
    for (int i = 0; i < 31 * 60; i++) Step();
    EXPECT_NE(stored(), first);
    Start();
    EXPECT_EQ(Save::Bingo.NumberMilestone, 3) << "the last request is never lost";
}

// They lay in files of one folder, and later in the preferences under its name.
TEST_F(Profile, RecordsOfTheFirstVersionsMoveOver) {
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
            EXPECT_EQ(start(), 7) << "a first start that was interrupted takes nothing";
            ASSERT_TRUE(Preferences::Open(store));
            EXPECT_EQ(start(), 7);
            EXPECT_NE(Stored("Tutorial").find("\"CurStep\":7"), std::string::npos);
            EXPECT_EQ(DamagedRecords::GetNames().empty(), !isStoreDamaged) << "it may have held newer ones";
        }
    Preferences::Close();
    std::filesystem::remove_all(folder);
}
