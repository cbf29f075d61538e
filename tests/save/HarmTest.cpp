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
#include "save/storage/CloudSaveText.h"
#include "tests/support/Profile.h"

namespace {
// The highest value of each member, by name.
using Numbers = std::map<std::string, double>;
void CollectLargest(const Value& value, const std::string& name, Numbers& largest) {
    if (auto* map = value.AsMap()) {
        for (auto& [key, member] : *map) CollectLargest(member, name + "." + key, largest);
    } else if (auto* list = value.AsList()) {
        for (const Value& entry : *list) CollectLargest(entry, name, largest);
    } else if (const auto number = value.ToNumber(); number && !value.AsText()) {
        auto [existing, isNew] = largest.emplace(name, *number);
        if (!isNew) existing->second = std::max(existing->second, *number);
    }
}

// Loads cloud saves with values that no player can reach.
class Harm : public Profile {
protected:
    // Creates a player who is in the middle of a run and owns an item of each kind.
    Harm() {
        CollectAll(largestValid);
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
        CollectAll(largestValid);
        validSave = DatasaveManager::NewUserDataCloud();

        // Currencies can have higher values than other members.
        for (auto& record : GetAllRecords()) {
            Value members = record.GetContent();
            ReplaceAllNumbers(members, int64_t{3'000'000'000});
            record.SetUnchecked(members);
        }
        CollectAll(largestValid);
        LoadCloudSave(validSave);
    }

    static void CollectAll(Numbers& largest) {
        for (auto& record : GetAllRecords()) CollectLargest(record.GetContent(), record.Name, largest);
    }

    void SetAllNumbers(UserDataCloud& cloudSave, const StoredRecord& record, const Value& number) const {
        Value members = *JsonSerializer().Deserialize(validSave.at(record.CloudName));
        ReplaceAllNumbers(members, number);
        cloudSave[record.CloudName] = JsonSerializer().Serialize(members);
    }

    // Loads a cloud save, unless the game rejects it.
    static void LoadCloudSave(const UserDataCloud& cloudSave) {
        if (auto read = ParseCloudSave(SerializeCloudSave(cloudSave)))
            EXPECT_TRUE(DatasaveManager::OverwriteCurrentUserData(*read));
    }

    void ExpectNothingGained() const {
        Numbers current;
        CollectAll(current);
        for (auto& [name, number] : current) {
            auto existing = largestValid.find(name);
            EXPECT_TRUE(existing != largestValid.end() && number <= existing->second) << name << " is " << number;
            EXPECT_GE(number, -1) << name;
        }
    }

    Numbers largestValid;
    UserDataCloud validSave;
};
}  // namespace

TEST_F(Harm, ImpossibleNumbersGrantNothing) {
    for (const Value& number : {Value(INT_MIN), Value(-1), Value(2'000'000'000), Value("NaN")}) {
        UserDataCloud allInvalid = validSave;
        for (auto& record : GetAllRecords()) {
            if (!record.BelongsToPlayer()) continue;
            SCOPED_TRACE(record.Name + " with " + number.ToText());
            SetAllNumbers(allInvalid, record, number);
            UserDataCloud oneInvalid = validSave;
            SetAllNumbers(oneInvalid, record, number);
            LoadCloudSave(oneInvalid);
            ExpectNothingGained();
        }
        SCOPED_TRACE("all with " + number.ToText());
        LoadCloudSave(allInvalid);
        ExpectNothingGained();
    }
}

// The highest allowed values are much higher than a player can reach.
TEST_F(Harm, HighestAllowedNumbersDoNotBlockTheGame) {
    UserDataCloud allInvalid = validSave;
    for (auto& record : GetAllRecords())
        if (record.BelongsToPlayer()) SetAllNumbers(allInvalid, record, MaxStoredValue<int>);
    LoadCloudSave(allInvalid);
    Step();
    Start();
    SetTime(Clock::GetDeviceTime().AddDays(1));
    DatasaveManager::RepairAllRecords();
    EXPECT_LE(Save::Equipment.Dictionary.size(), 1u);
}

TEST_F(Harm, SanitizesArchivedEventPeriods) {
    Payment paid{.Transaction = "it", .PromisedRewards = {{LootType::Pumpkin, 2'000'000'000}}};
    TurnsSave turns;
    turns.RecordsByEvent[GameEvent::Halloween].Archive = {{.Payments = {paid}}};
    SanitizeLoadedData(turns);
    EXPECT_EQ(turns.RecordsByEvent[GameEvent::Halloween].Archive[0].Payments[0].PromisedRewards[0].GetIdOrAmount(), 0);
}
