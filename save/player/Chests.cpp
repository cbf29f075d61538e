// Chests that contain gear. The player can open some of them for free each day.
#include "save/player/Chests.h"

#include "content/Constant.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Tutorial.h"

ChestsSave Save::Chest;

namespace {
// Returns how many seconds players have to wait for free openings. Returns 0 if the table does not contain the chest.
int64_t GetFreeInterval(ChestType type) {
    const ChestEntity* tableRow = Base::Chest.Find(type);
    return tableRow ? tableRow->TimeFree : 0;
}

// Returns how many free openings the player has used. When the player has used all of them and waited long enough, all
// of them are available again.
int CountUsedFreeOpenings(ChestSave& chest, int openingsPerDay) {
    const bool areAllAvailableAgain =
        chest.CountAds >= openingsPerDay && UnbiasedTime::UtcNow() >= chest.NextFreeTime();
    return areAllAvailableAgain ? 0 : chest.CountAds;
}

// Whether the tutorial waits for the player to open a chest. This chest always has the same content.
bool IsChestOpenedInTutorial() {
    constexpr int openChestStep = 2;
    return Save::Tutorial.IsAtStep(Lesson::Chest, openChestStep);
}
EquipmentData GetTutorialContent() { return {.Id = Tuning().IdOpenChest, .Rarity = Tuning().RarityOpenChest}; }

// Returns the chances of a chest. Some types of chests have a special version with better items.
const ChestEntity& GetChances(ChestType type, bool isSpecial) {
    const ChestType* specialType = isSpecial ? FindValue(Constant::ChestSpecial, type) : nullptr;
    return Base::Chest[specialType ? *specialType : type];
}
}  // namespace

void ChestSave::SetNextFreeTime(int64_t secondsUntilFree) {
    NextFreeTime() = UnbiasedTime::UtcNow().AddSeconds(double(secondsUntilFree));
}

ChestSave& ChestsSave::GetOrCreate(ChestType chestType) {
    if (ChestSave* chest = FindValue(Dictionary, chestType)) return *chest;
    ChestSave& newChest = Dictionary[chestType];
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
    chest.CountAds = CountUsedFreeOpenings(chest, GetFreeOpeningsPerDay(type)) + 1;
    chest.SetNextFreeTime(GetFreeInterval(type));
}

EquipmentSave& ChestsSave::OpenChest(ChestType type) {
    ChestSave& openedChest = GetOrCreate(type);
    openedChest.Open();
    // Every tenth chest is a better one, unless one of the last nine contained an epic piece.
    const bool isSpecial = openedChest.Count >= int(Constant::SpecialChest);
    const bool isTutorial = IsChestOpenedInTutorial();
    const EquipmentData content = isTutorial ? GetTutorialContent() : DrawEquipment(GetChances(type, isSpecial));
    if (isTutorial) Save::Tutorial.FinishLesson(Lesson::Chest);
    EquipmentSave& newPiece = Save::Equipment.Add(content);
    const bool isEpic = newPiece.Rarity >= RarityEquipment::Epic;
    if (isSpecial || isEpic) openedChest.ResetChest();

    Save::General.OpenChest(type);
    MissionManager::ReportChestOpened(type);
    Save::MarkRecordsChanged();
    return newPiece;
}

EquipmentData DrawEquipment(const ChestEntity& chances) {
    RandomStream& random = GetPurchaseRandomStream();
    const auto rarity = RarityEquipment(chances.Rarity.PickRandomIndex(random));
    const auto slot = EquipmentType(chances.Equipment.PickRandomIndex(random));
    const auto candidates = Base::GetEquipmentForSlot(slot, Base::EquipmentFilter::Droppable);
    return {.Id = MathExtension::Random(candidates, random)->Id, .Rarity = rarity};
}

std::vector<StoredTimeReference> ChestsSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (auto& [type, chest] : Dictionary)
        if (Base::Chest.Find(type))
            times.push_back({.Time = chest.NextFreeTime(),
                             .Type = StoredTimeReference::GiftTime,
                             .Duration = TimeSpan::FromSeconds(double(GetFreeInterval(type)))});
    return times;
}
