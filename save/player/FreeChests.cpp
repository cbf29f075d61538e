// Counts how often the player can open chests for free. When the player has used all free openings of a type of chest,
// they all become available again after some hours.
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/Chests.h"

namespace {
// Returns how many seconds players have to wait for free openings. Returns 0 if the table does not contain the chest.
int64_t GetFreeInterval(ChestType type) {
    const ChestEntity* tableRow = Base::Chest.Find(type);
    return tableRow ? tableRow->TimeFree : 0;
}

// Returns how many free openings the player has used. When the player has used all of them and waited long enough, all
// of them are available again.
int CountUsedFreeOpenings(const ChestSave& chest, int openingsPerDay) {
    const bool areAllAvailableAgain =
        chest.UsedFreeOpenings() >= openingsPerDay && UnbiasedTime::UtcNow() >= chest.NextFreeTime();
    return areAllAvailableAgain ? 0 : chest.UsedFreeOpenings();
}
}  // namespace

void ChestSave::SetNextFreeTime(int64_t secondsUntilFree) {
    LastOpenTime = UnbiasedTime::UtcNow().AddSeconds(double(secondsUntilFree));  // see NextFreeTime()
}

ChestSave& ChestsSave::GetOrCreate(ChestType chestType) {
    if (ChestSave* chest = FindValue(Chests(), chestType)) return *chest;
    ChestSave& newChest = Chests()[chestType];
    newChest.Type = chestType;
    newChest.SetNextFreeTime(GetFreeInterval(chestType));
    return newChest;
}

int ChestsSave::GetFreeOpeningsPerDay(ChestType type) {
    return type == ChestType::Silver ? Tuning().GachaSilver_AdsOneDay : Tuning().GachaRoyal_AdsOneDay;
}

int ChestsSave::GetRemainingFreeOpenings(ChestType type) {
    const int openingsPerDay = GetFreeOpeningsPerDay(type);
    return std::max(0, openingsPerDay - CountUsedFreeOpenings(GetOrCreate(type), openingsPerDay));
}

void ChestsSave::UseFreeOpening(ChestType type) {
    ChestSave& chest = GetOrCreate(type);
    chest.SetUsedFreeOpenings(CountUsedFreeOpenings(chest, GetFreeOpeningsPerDay(type)) + 1);
    chest.SetNextFreeTime(GetFreeInterval(type));
}

std::vector<StoredTimeReference> ChestsSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (auto& [type, chest] : Chests())
        if (Base::Chest.Find(type))
            times.push_back({.Time = chest.LastOpenTime,  // see NextFreeTime()
                             .Type = StoredTimeReference::GiftTime,
                             .Duration = TimeSpan::FromSeconds(double(GetFreeInterval(type)))});
    return times;
}
