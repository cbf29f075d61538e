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
#include "services/remote/LocalRemoteConfig.h"
#include "tests/support/Profile.h"

namespace {
using Items = std::set<std::string>;

// Adds everything that purchases have unlocked in a record, such as passes, to `items`. Also adds the times at which
// timed purchases expire.
void AddPurchasedRights(const Value& record, const std::string& where, Items& items) {
    if (!record.AsMap()) return;
    for (auto& [name, member] : *record.AsMap()) {
        bool isSold = name.starts_with("IsBought") || name.starts_with("Bought") || name.starts_with("IsUnlockPremium");
        bool isEnd = name.starts_with("Time_Of_Existence");
        if ((isSold && member == Value(true)) || isEnd) items.insert(where + name + " " + member.ToText());
        AddPurchasedRights(member, where + name + ".", items);
    }
}

// Returns everything that the player owns permanently or for a limited time.
Items GetOwnedItems() {
    Items items;
    for (auto& record : GetAllRecords()) AddPurchasedRights(record.GetContent(), std::string(record.Name) + ".", items);
    for (auto& [id, hero] : Save::Skin.Dictionary) items.insert("Hero " + std::to_string(id));
    for (auto& [id, pet] : Save::Pet.Dictionary) items.insert("Pet " + std::to_string(id));
    if (!Save::General.Ads) items.insert("no ads");
    items.insert(std::to_string(Save::VipMember.GetRemainingRewardCount()) + " gifts");
    return items;
}

class Losses : public Profile {
protected:
    // The tests start in the last days of a season.
    Losses() {
        SetTime(FirstDay);
        for (auto& record : GetAllRecords()) record.Reset();
        LetDaysPass(0);
        fresh = ReadRecords();
        copy = DatasaveManager::NewUserDataCloud();
    }

    void StartAgain() {
        for (const char* list : {"Purchases", "Store/Unseen"}) Preferences::Delete(list);
        for (auto& record : GetAllRecords()) {
            record.Reset();
            record.Read(fresh.at(record.Name));
        }
        Clock::AdvanceSimulatedClocks((FirstDay - Clock::GetDeviceTime()).TotalSeconds());
        LetDaysPass(0);
    }

    // Moves the clock forward by `days`. The player claims all daily rewards in this time.
    static void LetDaysPass(int days) {
        Clock::AdvanceSimulatedClocks(days * 86400.);
        for (auto lines = LocalRemoteConfig::LoadConfigValues(Clock::GetDeviceTime()); auto& line : *lines)
            Save::RemoteConfig.Configs[line.Name] = line.Value;
        Save::RemoteConfig.UpdateFetchTime();
        for (int taken = 0; taken < days && Save::VipMember.IsActive(); taken++) Save::VipMember.ClaimSuccess();
        DatasaveManager::Fix();
    }

    // Removes the bonus stats, which are random for each new piece of gear.
    static void RemoveBonuses() {
        for (auto& [id, piece] : Save::Equipment.Dictionary) piece.Bonus.clear();
    }

    // Loads the first cloud save, then resets all records except for `RemoteConfig`, which contains the dates of
    // events. `turns` defines whether the record `Turns`, which contains the event periods, is reset as well.
    void LoseRecords(bool turns) const {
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

TEST_F(Losses, KeepsPurchasesAndTheirDurationWhenRecordsAreLost) {
    for (const ProductEntity& product : Base::Product)
        for (int daysUntilPaid : {0, 2, 20}) {
            SCOPED_TRACE(product.Id + ", paid after " + std::to_string(daysUntilPaid) + " days");
            StartAgain();
            Purchases::SaveNewOrder(product.Id, "order");
            LetDaysPass(daysUntilPaid);
            Items before = GetOwnedItems();
            Purchases::GrantPurchase({"it", product.Id, "order"});
            if (GetOwnedItems() == before) continue;  // the product contains only goods
            Purchases::GrantPurchase({"at the same moment", product.Id});
            for (int daysLater : {0, 5, 35, 20, 300}) {
                LetDaysPass(daysLater);
                Items owned = GetOwnedItems();
                for (bool turns : {false, true}) {
                    LoseRecords(turns);
                    EXPECT_EQ(GetOwnedItems(), owned)
                        << "after " << daysLater << " more days" << (turns ? ", event records too" : "");
                }
            }
        }
}

// With any cloud save, the player must have the same items as right after the payment. Only a cloud save without the
// purchase must be uploaded again.
TEST_F(Losses, RestoresPurchasesOnceInEveryCloudSave) {
    int postCount = 0;
    const Subscription subscription = On::PurchaseNotInCloudSave.Listen([&postCount] { postCount++; });
    for (const ProductEntity& product : Base::Product)
        for (bool isGift : {false, true}) {
            SCOPED_TRACE(product.Id + (isGift ? ", for a code" : ""));
            StartAgain();
            const UserDataCloud older = DatasaveManager::NewUserDataCloud();
            Purchases::GrantPurchase(isGift ? Payment::CreateForGiftCode("it", product.Id) : Payment{"it", product.Id});
            DatasaveManager::Fix();
            RemoveBonuses();
            const Records paid = ReadRecords();
            const UserDataCloud newer = DatasaveManager::NewUserDataCloud();
            for (const UserDataCloud* taken : {&older, &newer, &older, &older}) {
                postCount = 0;
                ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(*taken));
                EXPECT_EQ(postCount > 0, taken == &older);
                postCount = 0;
                DatasaveManager::Fix();
                EXPECT_EQ(postCount, 0);
                RemoveBonuses();
                EXPECT_EQ(GetChangedRecords(paid), std::set<std::string>());
                Save::General = {};  // simulates the loss of the record
                DatasaveManager::Fix();
                ASSERT_EQ(Save::General.PaymentHashes.size(), 1u);
            }
        }
}

// Two devices buy diamonds and load each other's cloud saves. Records are lost, clocks are changed, and the game
// crashes while it loads a cloud save. Each device must always have the diamonds of all payments in the current saved
// game. Each payment must always grant the same amount.
TEST_F(Losses, SwappingCloudSavesNeverDuplicatesDiamonds) {
    constexpr int Steps = 120;
    struct Profile {
        std::string Progress;
        std::set<int> Paid;
        UserDataCloud Copy;
    };
    struct Device {
        std::string File;
        Profile Here;
        std::map<int, std::string> Bought;  // ID of the saved game by payment
    };
    const std::string pack = ProductPrefix + "gem_1";
    static std::mt19937 random(5);  // static, so that --gtest_repeat continues the random sequence
    auto pickIndex = [](size_t count) { return int(random() % count); };

    std::vector<Device> devices = {{file}, {file + "2"}};
    std::vector<Profile> copies;
    std::vector<int> grantedDiamonds;  // number of diamonds that each payment has granted
    auto diamonds = [] { return int(Save::User.Currency[CurrencyType::Diamond]); };
    for (Device& device : devices) {
        file = device.File;
        Start();
        Save::User.Currency[CurrencyType::Diamond] = 0;
        device.Here = {Save::General.SavedGameId, {}, DatasaveManager::NewUserDataCloud()};
        copies.push_back(device.Here);
        Step();
    }
    for (int step = 0; step < Steps; step++) {
        Device& device = devices[pickIndex(2)];
        if (file != device.File) {
            file = device.File;
            Start();
        }
        std::string action;
        switch (pickIndex(7)) {
            case 0:
            case 1:
                action = "buys";
                device.Bought[int(grantedDiamonds.size())] = device.Here.Progress;
                device.Here.Paid.insert(int(grantedDiamonds.size()));
                grantedDiamonds.push_back(-diamonds());
                Purchases::GrantPurchase({"payment " + std::to_string(grantedDiamonds.size()), pack});
                grantedDiamonds.back() += diamonds();
                break;
            case 2:
                action = "stores a cloud save";
                copies.push_back(device.Here);
                copies.back().Copy = DatasaveManager::NewUserDataCloud();
                break;
            case 3:
            case 4: {
                action = "loads a cloud save";
                const Profile& taken = copies[pickIndex(copies.size())];
                bool crashes = pickIndex(3) == 0;
                if (crashes) Preferences::SimulateCrashInWrite(1);
                ScopedHold transaction = Preferences::BeginTransaction();
                ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(taken.Copy));
                DatasaveManager::FlushPendingWrites();
                transaction.Release();
                if (crashes) Start();
                if (crashes) break;
                device.Here = taken;
                for (auto& [payment, progress] : device.Bought)
                    if (progress == taken.Progress) device.Here.Paid.insert(payment);
                break;
            }
            case 5:
                action = "loses a record";
                Preferences::Set(DatasaveManager::GetStorageKey(*FindRecord("General")), "spoiled");
                Preferences::Flush();
                Start();
                break;
            default:
                action = "changes the clock";
                Clock::ShiftSimulatedDeviceClock(pickIndex(2) ? 86400 * 40. : -86400 * 30.);
                Start();
        }
        Step();
        int paid = 0;
        for (int payment : device.Here.Paid) paid += grantedDiamonds[payment];
        SCOPED_TRACE("step " + std::to_string(step) + ": the player " + action);
        ASSERT_EQ(Save::General.SavedGameId, device.Here.Progress);
        ASSERT_EQ(diamonds(), paid);
    }
    EXPECT_GT(grantedDiamonds.size(), Steps / 5);
    EXPECT_LE(std::ranges::count(grantedDiamonds, 1000), 2) << "only the first purchase on each device may be doubled";
    Preferences::Close();
    for (const Device& device : devices) {
        file = device.File;
        DeleteFiles();
    }
}
