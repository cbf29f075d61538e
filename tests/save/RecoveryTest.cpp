#include "save/storage/Recovery.h"

#include <algorithm>
#include <random>

#include "content/store/Product.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "save/DatasaveManager.h"
#include "save/RecordList.h"
#include "save/RemoteConfig.h"
#include "save/events/EventPeriods.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/player/Vip.h"
#include "save/storage/CloudCopy.h"
#include "save/store/Purchases.h"
#include "services/remote/EventPlan.h"
#include "tests/support/Profile.h"

namespace {
using Things = std::set<std::string>;

// What is bought and still runs, and until when, wherever a record notes it.
void AddBought(const Value& record, const std::string& where, Things& things) {
    if (!record.AsMap()) return;
    for (auto& [name, member] : *record.AsMap()) {
        bool isSold = name.starts_with("IsBought") || name.starts_with("Bought") || name.starts_with("IsUnlockPremium");
        bool isEnd = name.starts_with("Time_Of_Existence");
        if ((isSold && member == Value(true)) || isEnd) things.insert(where + name + " " + member.ToText());
        AddBought(member, where + name + ".", things);
    }
}

// All that can be a player's for good or for a time.
Things Owned() {
    Things things;
    for (auto& record : GetAllRecords()) AddBought(record.Write(), std::string(record.Name) + ".", things);
    for (auto& [id, hero] : Save::Skin.Dictionary) things.insert("Hero " + std::to_string(id));
    for (auto& [id, pet] : Save::Pet.Dictionary) things.insert("Pet " + std::to_string(id));
    if (!Save::General.Ads) things.insert("no ads");
    things.insert(std::to_string(Save::VipMember.GetRemainingRewardCount()) + " presents");
    return things;
}

class Losses : public Profile {
protected:
    // On the last days of a season.
    Losses() {
        GoTo(FirstDay);
        for (auto& record : GetAllRecords()) record.Reset();
        Pass(0);
        fresh = Read();
        copy = DatasaveManager::NewUserDataCloud();
    }

    void Begin() {
        for (const char* list : {"Purchases", "Store/Unseen"}) Preferences::Delete(list);
        for (auto& record : GetAllRecords()) {
            record.Reset();
            record.Read(fresh.at(record.Name));
        }
        Clock::AdvanceSimulation((FirstDay - Clock::GetDeviceTime()).TotalSeconds());
        Pass(0);
    }

    // He comes back after so many days, and has taken all presents meanwhile.
    static void Pass(int days) {
        Clock::AdvanceSimulation(days * 86400.);
        for (auto lines = LocalRemoteConfig::GetValues(Clock::GetDeviceTime()); auto& line : *lines)
            Save::RemoteConfig.Configs[line.Name] = line.Value;
        Save::RemoteConfig.MarkFetched();
        for (int taken = 0; taken < days && Save::VipMember.IsActive(); taken++) Save::VipMember.ClaimSuccess();
        DatasaveManager::Fix();
    }

    // Each new piece of gear has other bonuses.
    static void ForgetBonuses() {
        for (auto& [id, piece] : Save::Equipment.Dictionary) piece.Bonus.clear();
    }

    // The first cloud copy takes the profile's place, and then none of its records can be read but the dates; with
    // `turns`, nor can the book of turns.
    void Lose(bool turns) const {
        ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
        for (auto& record : GetAllRecords())
            if (&record.Record != &Save::RemoteConfig && (turns || &record.Record != &Save::Turns)) record.Reset();
        for (auto& record : GetAllRecords()) Recovery::RestoreFromOtherRecords(record.Record);
        DatasaveManager::Fix();
    }

private:
    const DateTime FirstDay = DateTime(2026, 11, 8, 9);
    Records fresh;
    UserDataCloud copy;
};
}  // namespace

TEST_F(Losses, WhatWasPaidForIsThereAllTheSameOnceAndForAsLong) {
    for (const ProductEntity& product : Base::Product)
        for (int daysUntilPaid : {0, 2, 20}) {
            SCOPED_TRACE(product.Id + ", paid after " + std::to_string(daysUntilPaid) + " days");
            Begin();
            Purchases::BeginOrder(product.Id, "order");
            Pass(daysUntilPaid);
            Things before = Owned();
            Purchases::Grant({"it", product.Id, "order"});
            if (Owned() == before) continue;  // it brings goods alone
            Purchases::Grant({"at the same moment", product.Id});
            for (int daysLater : {0, 5, 35, 20, 300}) {
                Pass(daysLater);
                Things owned = Owned();
                for (bool turns : {false, true}) {
                    Lose(turns);
                    EXPECT_EQ(Owned(), owned) << "after " << daysLater << " more days" << (turns ? ", turns too" : "");
                }
            }
        }
}

// Whichever copy he takes, he has what he had when he had paid, each thing once; and only one that lacks it has to be
// stored anew.
TEST_F(Losses, WhatWasPaidForIsInEveryCopyThatHeTakesOnce) {
    int given = 0;
    const Subscription known = On::PurchaseNotInCloudSave.Listen([&given] { given++; });
    for (const ProductEntity& product : Base::Product)
        for (bool isGift : {false, true}) {
            SCOPED_TRACE(product.Id + (isGift ? ", for a code" : ""));
            Begin();
            const UserDataCloud older = DatasaveManager::NewUserDataCloud();
            Purchases::Grant(isGift ? Payment::MakeGift("it", product.Id) : Payment{"it", product.Id});
            DatasaveManager::Fix();
            ForgetBonuses();
            const Records paid = Read();
            const UserDataCloud newer = DatasaveManager::NewUserDataCloud();
            for (const UserDataCloud* taken : {&older, &newer, &older, &older}) {
                given = 0;
                ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(*taken));
                EXPECT_EQ(given > 0, taken == &older);
                given = 0;
                DatasaveManager::Fix();
                EXPECT_EQ(given, 0);
                ForgetBonuses();
                EXPECT_EQ(ChangedSince(paid), std::set<std::string>());
                Save::General = {};  // that record is lost
                DatasaveManager::Fix();
                ASSERT_EQ(Save::General.Paid.size(), 1u);
            }
        }
}

// Two devices buy diamonds and take each other's copies, old and new ones, also of another progress; records are lost,
// clocks are turned, and the game dies while it takes a copy. Each device always has all that was paid into the
// progress there: just what each payment brought at first, though two devices may have doubled theirs.
TEST_F(Losses, NobodyGetsMoreThanWasPaidHoweverHeSwapsCopies) {
    constexpr int Steps = 120;
    struct Profile {
        std::string Progress;
        std::set<int> Paid;
        UserDataCloud Copy;
    };
    struct Device {
        std::string File;
        Profile Here;
        std::map<int, std::string> Bought;  // and into which progress
    };
    const std::string pack = ProductPrefix + "gem_1";
    static std::mt19937 chance(5);  // --gtest_repeat goes on
    auto draw = [](size_t count) { return int(chance() % count); };

    std::vector<Device> devices = {{file}, {file + "2"}};
    std::vector<Profile> copies;
    std::vector<int> brought;  // by each payment
    auto diamonds = [] { return int(Save::User.Currency[CurrencyType::Diamond]); };
    for (Device& device : devices) {
        file = device.File;
        Start();
        Save::User.Currency[CurrencyType::Diamond] = 0;
        device.Here = {Save::General.Progress, {}, DatasaveManager::NewUserDataCloud()};
        copies.push_back(device.Here);
        Step();
    }
    for (int step = 0; step < Steps; step++) {
        Device& device = devices[draw(2)];
        if (file != device.File) {
            file = device.File;
            Start();
        }
        std::string deed;
        switch (draw(7)) {
            case 0:
            case 1:
                deed = "buys";
                device.Bought[int(brought.size())] = device.Here.Progress;
                device.Here.Paid.insert(int(brought.size()));
                brought.push_back(-diamonds());
                Purchases::Grant({"payment " + std::to_string(brought.size()), pack});
                brought.back() += diamonds();
                break;
            case 2:
                deed = "stores a copy";
                copies.push_back(device.Here);
                copies.back().Copy = DatasaveManager::NewUserDataCloud();
                break;
            case 3:
            case 4: {
                deed = "takes a copy";
                const Profile& taken = copies[draw(copies.size())];
                bool dies = draw(3) == 0;
                if (dies) Preferences::SimulateCrashInWrite(1);
                Hold together = Preferences::BeginTransaction();
                ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(taken.Copy));
                DatasaveManager::WriteNow();
                together.Release();
                if (dies) Start();
                if (dies) break;
                device.Here = taken;
                for (auto& [payment, progress] : device.Bought)
                    if (progress == taken.Progress) device.Here.Paid.insert(payment);
                break;
            }
            case 5:
                deed = "loses a record";
                Preferences::Set(DatasaveManager::GetKey(*FindRecord("General")), "spoiled");
                Preferences::Flush();
                Start();
                break;
            default:
                deed = "turns the clock";
                Clock::ShiftDeviceClock(draw(2) ? 86400 * 40. : -86400 * 30.);
                Start();
        }
        Step();
        int paid = 0;
        for (int payment : device.Here.Paid) paid += brought[payment];
        SCOPED_TRACE("step " + std::to_string(step) + ": he " + deed);
        ASSERT_EQ(Save::General.Progress, device.Here.Progress);
        ASSERT_EQ(diamonds(), paid);
    }
    EXPECT_GT(brought.size(), Steps / 5);
    EXPECT_LE(std::ranges::count(brought, 1000), 2) << "the first diamonds of each device come twice, and no others";
    Preferences::Close();
    for (const Device& device : devices) {
        file = device.File;
        Forget();
    }
}
