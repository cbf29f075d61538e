// Opens chests that contain gear. FreeChests.cpp counts how often the player can open them for free.
#include "save/player/Chests.h"

#include "content/Constant.h"
#include "framework/Draws.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Tutorial.h"

ChestsSave Save::Chest;

namespace {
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

EquipmentSave& ChestsSave::OpenChest(ChestType type) {
    ChestSave& openedChest = GetOrCreate(type);
    const int openingsSinceEpic = openedChest.OpeningsSinceEpic() + 1;
    // Every tenth chest is a better one, unless one of the last nine contained an epic piece.
    const bool isSpecial = openingsSinceEpic >= int(Constant::SpecialChest);
    const bool isTutorial = IsChestOpenedInTutorial();
    const EquipmentData content = isTutorial ? GetTutorialContent() : DrawEquipment(GetChances(type, isSpecial));
    if (isTutorial) Save::Tutorial.FinishLesson(Lesson::Chest);
    EquipmentSave& newPiece = Save::Equipment.Add(content);
    const bool isEpic = newPiece.Rarity >= RarityEquipment::Epic;
    openedChest.SetOpeningsSinceEpic(isSpecial || isEpic ? 0 : openingsSinceEpic);

    Save::General.OpenChest(type);
    MissionManager::CountEquipmentForAchievement();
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
