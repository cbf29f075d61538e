#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"
#include "engine/base/DateTime.h"
#include "framework/Constant.h"
#include "save/Record.h"

struct EquipmentSave;

// Counts how often the player has opened a type of chest, and stores when free openings are available again.
class ChestSave {
public:
    ChestType Type = ChestType::None;
    DateTime LastOpenTime;  // when free openings become available again, despite its name; code uses NextFreeTime()
    int Count = 0;          // code uses OpeningsSinceEpic()
    int CountAds = 0;       // code uses UsedFreeOpenings()
    FIELDS(Type, LastOpenTime, Count, CountAds)

    DateTime NextFreeTime() const { return LastOpenTime; }
    int OpeningsSinceEpic() const { return Count; }
    int UsedFreeOpenings() const { return CountAds; }
    void SetOpeningsSinceEpic(int count) { Count = count; }
    void SetUsedFreeOpenings(int count) { CountAds = count; }
    // Makes the free openings available again after `secondsUntilFree`.
    void SetNextFreeTime(int64_t secondsUntilFree);
    void SetLastOpenTime(int64_t secondsUntilFree) { SetNextFreeTime(secondsUntilFree); }
    void Open() { Count++; }
    void SetCount(int openingCount) { Count = openingCount; }
    void ResetChest() { Count = 0; }
    void IncreaseCountAds() { CountAds++; }
    void ResetCountAds() { CountAds = 0; }
};

// Draws a piece of gear with the chances of a chest.
EquipmentData DrawEquipment(const ChestEntity& chances);

class ChestsSave : public BaseDataSave {
public:
    std::map<ChestType, ChestSave> Dictionary;
    FIELDS(Dictionary)

    std::map<ChestType, ChestSave>& Chests() { return Dictionary; }
    const std::map<ChestType, ChestSave>& Chests() const { return Dictionary; }

    // Returns the state of a type of chest. Creates the entry if necessary.
    ChestSave& GetOrCreate(ChestType chestType);
    ChestSave& Get(ChestType chestType) { return GetOrCreate(chestType); }
    // Returns the number of openings until the next special chest, which contains better items.
    int GetOpeningsUntilSpecialChest(ChestType chestType) { return int(Constant::SpecialChest) - Get(chestType).Count; }
    // Returns how many chests the player can still open for free or by watching an ad. After the player has used all of
    // these openings, all of them become available again at NextFreeTime().
    int GetRemainingFreeOpenings(ChestType type);
    static int GetFreeOpeningsPerDay(ChestType type);
    void UseFreeOpening(ChestType type);
    // Opens a chest and grants its content. The caller deducts the price.
    EquipmentSave& OpenChest(ChestType type);
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
};

namespace Save {
extern ChestsSave Chest;
}  // namespace Save
