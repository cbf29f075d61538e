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

namespace {
// Returns how many seconds players have to wait for free openings. Returns 0 if the table does not contain the chest.
int64_t GetFreeInterval(ChestType type) {
    const ChestEntity* tableRow = Base::Chest.Find(type);
    return tableRow ? tableRow->TimeFree : 0;
}
}  // namespace

void ChestSave::SetLastOpenTime(int64_t secondsUntilFree) {
    LastOpenTime = UnbiasedTime::UtcNow().AddSeconds(double(secondsUntilFree));
}

ChestSave& ChestsSave::Get(ChestType chestType) {
    if (ChestSave* chest = FindValue(Dictionary, chestType)) return *chest;
    ChestSave& newChest = Dictionary[chestType];
    newChest.Type = chestType;
    newChest.SetLastOpenTime(GetFreeInterval(chestType));
    return newChest;
}

std::vector<StoredTimeReference> ChestsSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (auto& [type, chest] : Dictionary)
        if (Base::Chest.Find(type))
            times.push_back({.Time = chest.LastOpenTime,
                             .Type = StoredTimeReference::GiftTime,
                             .Duration = TimeSpan::FromSeconds(double(GetFreeInterval(type)))});
    return times;
}

int ChestsSave::GetFreeOpeningsPerDay(ChestType type) {
    return type == ChestType::Silver ? Tuning().GachaSilver_AdsOneDay : Tuning().GachaRoyal_AdsOneDay;
}

int ChestsSave::GetRemainingFreeOpenings(ChestType type) {
    ChestSave& chest = Get(type);
    const int limit = GetFreeOpeningsPerDay(type);
    const bool hasWaited = chest.CountAds >= limit && UnbiasedTime::UtcNow() >= chest.LastOpenTime;
    if (hasWaited) chest.ResetCountAds();
    return std::max(0, limit - chest.CountAds);
}

void ChestsSave::UseFreeOpening(ChestType type) {
    ChestSave& chest = Get(type);
    chest.IncreaseCountAds();
    chest.SetLastOpenTime(GetFreeInterval(type));
}

EquipmentData DrawEquipment(const ChestEntity& chances) {
    RandomStream& random = GetPurchaseRandomStream();
    const auto rarity = RarityEquipment(chances.Rarity.PickRandomIndex(random));
    const auto slot = EquipmentType(chances.Equipment.PickRandomIndex(random));
    const auto candidates = Base::GetEquipmentForSlot(slot, Base::EquipmentFilter::Droppable);
    return {.Id = MathExtension::Random(candidates, random)->Id, .Rarity = rarity};
}

EquipmentSave& ChestsSave::OpenChest(ChestType type) {
    constexpr int openChestStep = 2;  // step of the tutorial's lesson in which the player opens the chest
    ChestSave& openedChest = Get(type);
    openedChest.Open();
    // Every tenth chest is a better one, unless one of the last nine contained an epic piece.
    const bool isSpecial = openedChest.Count >= int(Constant::SpecialChest);
    const ChestType* betterChest = FindValue(Constant::ChestSpecial, type);
    const ChestType contentType = isSpecial && betterChest ? *betterChest : type;

    EquipmentData content;
    if (Save::Tutorial.IsAtStep(Lesson::Chest, openChestStep)) {
        content = {.Id = Tuning().IdOpenChest, .Rarity = Tuning().RarityOpenChest};
        Save::Tutorial.FinishLesson(Lesson::Chest);
    } else {
        content = DrawEquipment(Base::Chest[contentType]);
    }
    EquipmentSave& newEquipment = Save::Equipment.Add(content);
    const bool isEpic = newEquipment.Rarity >= RarityEquipment::Epic;
    if (isSpecial || isEpic) openedChest.ResetChest();

    Save::General.OpenChest(type);
    MissionManager::ReportChestOpened(type);
    Save::MarkRecordsChanged();
    return newEquipment;
}
