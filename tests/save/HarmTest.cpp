#include "app/workshop/scripts/EveryNumber.h"
#include "engine/base/Time.h"
#include "framework/storage/JsonSerializer.h"
#include "save/DatasaveManager.h"
#include "save/Loot.h"
#include "save/RecordList.h"
#include "save/events/EventPeriods.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"
#include "save/storage/CloudMetadata.h"
#include "tests/support/Profile.h"

namespace {
// The largest number under each name.
using Numbers = std::map<std::string, double>;
void Note(const Value& in, const std::string& name, Numbers& largest) {
    double number = 0;
    if (auto* map = in.AsMap()) {
        for (auto& [member, value] : *map) Note(value, name + "." + member, largest);
    } else if (auto* list = in.AsList()) {
        for (const Value& entry : *list) Note(entry, name, largest);
    } else if (!in.AsText() && in.ToNumber(number)) {
        auto [known, isNew] = largest.emplace(name, number);
        if (!isNew) known->second = std::max(known->second, number);
    }
}

// Copies whose numbers nobody can have reached by playing.
class Harm : public Profile {
protected:
    // Somebody who has something of each kind, in the middle of a run.
    Harm() {
        NoteAll(most);
        Utils::Loot({EquipmentData{20, RarityEquipment::Epic, 3},
                     {LootType::Hero, 5},
                     {LootType::Pet, 1},
                     {LootType::Pumpkin, 7},
                     {CurrencyType::Coin, 500}},
                    "Shop");
        for (int zone = 0; zone < 6; zone++) Save::User.CompleteZone(zone);
        Save::Zone.SetLevel(1);
        Save::Zone.AddEquipment(EquipmentData{20, RarityEquipment::Rare});
        Save::Ability.SetAbility(5, 2);
        Save::Ability.AcceptEvolution(5, 1);
        DatasaveManager::Fix();
        NoteAll(most);
        copy = DatasaveManager::NewUserDataCloud();

        // Coins and the like can be more than all others can hold.
        for (auto& record : GetAllRecords()) {
            Value members = record.Write();
            SetEveryNumber(members, int64_t{3'000'000'000});
            record.SetUnchecked(members);
        }
        NoteAll(most);
        Take(copy);
    }

    static void NoteAll(Numbers& largest) {
        for (auto& record : GetAllRecords()) Note(record.Write(), record.Name, largest);
    }

    void Spoil(UserDataCloud& in, const StoredRecord& record, const Value& number) const {
        Value members = *JsonSerializer().Deserialize(copy.at(record.Cloud));
        SetEveryNumber(members, number);
        in[record.Cloud] = JsonSerializer().Serialize(members);
    }

    // What cannot be trusted may be refused.
    static void Take(const UserDataCloud& spoilt) {
        if (auto read = FromMetadata(ToMetadata(spoilt))) EXPECT_TRUE(DatasaveManager::OverwriteCurrentUserData(*read));
    }

    void ExpectNothingGained() const {
        Numbers now;
        NoteAll(now);
        for (auto& [name, number] : now) {
            auto known = most.find(name);
            EXPECT_TRUE(known != most.end() && number <= known->second) << name << " is " << number;
            EXPECT_GE(number, -1) << name;
        }
    }

    Numbers most;
    UserDataCloud copy;
};
}  // namespace

TEST_F(Harm, NumbersThatNoGameWritesAreWorthNothing) {
    for (const Value& number : {Value(INT_MIN), Value(-1), Value(2'000'000'000), Value("NaN")}) {
        UserDataCloud whole = copy;
        for (auto& record : GetAllRecords()) {
            if (!record.BelongsToPlayer()) continue;
            SCOPED_TRACE(record.Name + " with " + number.ToText());
            Spoil(whole, record, number);
            UserDataCloud one = copy;
            Spoil(one, record, number);
            Take(one);
            ExpectNothingGained();
        }
        SCOPED_TRACE("all with " + number.ToText());
        Take(whole);
        ExpectNothingGained();
    }
}

// The most that could be true is much more than the game is made for.
TEST_F(Harm, TheHighestNumbersHoldNothingUp) {
    UserDataCloud whole = copy;
    for (auto& record : GetAllRecords())
        if (record.BelongsToPlayer()) Spoil(whole, record, MaxStoredValue<int>);
    Take(whole);
    Step();
    Start();
    GoTo(Clock::GetDeviceTime().AddDays(1));
    DatasaveManager::RepairRecords();
    EXPECT_LE(Save::Equipment.Dictionary.size(), 1u);
}

TEST_F(Harm, NorDoTheyWaitInATurnThatWasPutAside) {
    Payment paid{.Transaction = "it", .Promised = {{LootType::Pumpkin, 2'000'000'000}}};
    TurnsSave turns;
    turns.Of[GameEvent::Halloween].Aside = {{.Paid = {paid}}};
    SanitizeStored(turns);
    EXPECT_EQ(turns.Of[GameEvent::Halloween].Aside[0].Paid[0].Promised[0].Number(), 0);
}
