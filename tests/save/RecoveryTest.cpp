#include "save/storage/Recovery.h"

#include "content/store/Product.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "save/DatasaveManager.h"
#include "save/RecordList.h"
#include "save/RemoteConfig.h"
#include "save/events/Turns.h"
#include "save/player/General.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/storage/CloudCopy.h"
#include "save/store/Purchases.h"
#include "save/store/Vip.h"
#include "services/remote/EventTurns.h"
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
    for (auto& record : AllRecords()) AddBought(record.Write(), std::string(record.Name) + ".", things);
    for (auto& [id, hero] : Save::Skin.Dictionary) things.insert("Hero " + std::to_string(id));
    for (auto& [id, pet] : Save::Pet.Dictionary) things.insert("Pet " + std::to_string(id));
    if (!Save::General.Ads) things.insert("no ads");
    things.insert(std::to_string(Save::VipMember.DeliveriesLeft()) + " presents");
    return things;
}

class Losses : public Profile {
protected:
    // On the last days of a season.
    Losses() {
        GoTo(FirstDay);
        for (auto& record : AllRecords()) record.Renew();
        Pass(0);
        fresh = Read();
        copy = DatasaveManager::NewUserDataCloud();
    }

    void Begin() {
        for (const char* list : {"Purchases", "Store/Unseen"}) Preferences::Delete(list);
        for (auto& record : AllRecords()) {
            record.Renew();
            record.Read(fresh.at(record.Name));
        }
        Clock::Pass((FirstDay - Clock::Device()).TotalSeconds());
        Pass(0);
    }

    // He comes back after so many days, and has taken all presents meanwhile.
    static void Pass(int days) {
        Clock::Pass(days * 86400.);
        for (auto lines = LocalRemoteConfig::Answer(Clock::Device()); auto& line : *lines)
            Save::RemoteConfig.Configs[line.Name] = line.Value;
        Save::RemoteConfig.NoteFetched();
        for (int taken = 0; taken < days && Save::VipMember.IsActive(); taken++) Save::VipMember.ClaimSuccess();
        DatasaveManager::Fix();
    }

    // The first cloud copy takes the profile's place, and then none of its records can be read but the dates; with
    // `turns`, nor can the book of turns.
    void Lose(bool turns) const {
        ASSERT_TRUE(DatasaveManager::OverwriteCurrentUserData(copy));
        for (auto& record : AllRecords())
            if (&record.Record != &Save::RemoteConfig && (turns || &record.Record != &Save::Turns)) record.Renew();
        for (auto& record : AllRecords()) Recovery::FromNeighbours(record.Record);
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
