// Chests that contain gear, and how often the player can open them for free.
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

void ChestSave::SetLastOpenTime(int64_t secondsUntilFree) {
    LastOpenTime = UnbiasedTime::UtcNow().AddSeconds(double(secondsUntilFree));
}

ChestSave& ChestsSave::Get(ChestType chestType) {
    if (ChestSave* chest = FindValue(Dictionary, chestType)) return *chest;
    ChestSave& newChest = Dictionary[chestType];
    newChest.Type = chestType;
    const ChestEntity* tableRow = Base::Chest.Find(chestType);
    newChest.SetLastOpenTime(tableRow ? tableRow->TimeFree : 0);
    return newChest;
}

std::vector<StoredTimeReference> ChestsSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (auto& [type, chest] : Dictionary) {
        const ChestEntity* tableRow = Base::Chest.Find(type);
        if (!tableRow) continue;
        DateTime& nextFreeOpening = chest.LastOpenTime;
        const TimeSpan freeInterval = TimeSpan::FromSeconds(double(tableRow->TimeFree));
        times.push_back({.Time = nextFreeOpening, .Type = StoredTimeReference::GiftTime, .Duration = freeInterval});
    }
    return times;
}

int ChestsSave::GetFreeOpeningsPerDay(ChestType type) {
    return type == ChestType::Silver ? Tuning().GachaSilver_AdsOneDay : Tuning().GachaRoyal_AdsOneDay;
}

int ChestsSave::GetRemainingFreeOpenings(ChestType type) {
    ChestSave& chest = Get(type);
    const int limit = GetFreeOpeningsPerDay(type);
    const bool isLimitReached = chest.CountAds >= limit;
    if (isLimitReached && UnbiasedTime::UtcNow() >= chest.LastOpenTime) chest.ResetCountAds();
    return std::max(0, limit - chest.CountAds);
}

void ChestsSave::UseFreeOpening(ChestType type) {
    Get(type).IncreaseCountAds();
    Get(type).SetLastOpenTime(Base::Chest[type].TimeFree);
}

EquipmentData DrawEquipment(const ChestEntity& chances) {
    RandomStream& random = GetPurchaseRandomStream();
    const auto rarity = RarityEquipment(chances.Rarity.PickRandomIndex(random));
    const auto slot = EquipmentType(chances.Equipment.PickRandomIndex(random));
    const auto candidates = Base::GetEquipmentForSlot(slot, Base::EquipmentFilter::Droppable);
    return {.Id = MathExtension::Random(candidates, random)->Id, .Rarity = rarity};
}

namespace {
// Draws the content of a chest. The chest of the tutorial always contains the same piece, and completes the lesson.
EquipmentData DrawChestContent(const ChestEntity& chances) {
    constexpr int openChestStep = 2;  // step of the lesson in which the player opens the chest
    if (!Save::Tutorial.IsAtStep(Lesson::Chest, openChestStep)) return DrawEquipment(chances);
    Save::Tutorial.FinishLesson(Lesson::Chest);
    return {.Id = Tuning().IdOpenChest, .Rarity = Tuning().RarityOpenChest};
}

// Returns the better chest that replaces every tenth chest of a type. Returns `type` if there is no better one.
ChestType GetSpecialChest(ChestType type) {
    auto* specialType = FindValue(Constant::ChestSpecial, type);
    return specialType ? *specialType : type;
}

void ReportOpening(ChestType type) {
    Save::General.OpenChest(type);
    MissionManager::ReportChestOpened(type);
}
}  // namespace

EquipmentSave& ChestsSave::OpenChest(ChestType type) {
    constexpr int openingsUntilSpecialChest = int(Constant::SpecialChest);
    ChestSave& openedChest = Get(type);
    openedChest.Open();
    const bool isSpecial = openedChest.Count >= openingsUntilSpecialChest;
    const ChestType contentType = isSpecial ? GetSpecialChest(type) : type;
    EquipmentSave& newEquipment = Save::Equipment.Add(DrawChestContent(Base::Chest[contentType]));
    const bool isEpic = newEquipment.Rarity >= RarityEquipment::Epic;
    if (isSpecial || isEpic) openedChest.ResetChest();
    ReportOpening(type);
    Save::MarkRecordsChanged();
    return newEquipment;
}
