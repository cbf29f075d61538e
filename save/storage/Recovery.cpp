/*
 * Refills reset records from facts that other records still hold, and lists IDs that the game's
 * tables lack. RestoreFromOtherRecords() picks a recovery function by the address of the damaged
 * record. These functions work directly on the global records in Save, so the other records must
 * be loaded first.
 */
#include "save/storage/Recovery.h"

#include "content/battle/Hero.h"
#include "content/battle/Zone.h"
#include "content/progression/Pet.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/quests/Quest.h"
#include "save/run/Zone.h"

namespace {
// Restores completed zones from the quests and the current zone. The quests count completed zones, and the current zone
// requires all zones before it.
void RecoverCompletedZones() {
    // A zone number of MaxZone or more counts as 0, so that it cannot complete every zone.
    const int currentZone = Save::Zone.Zone < Constant::MaxZone ? Save::Zone.Zone : 0;
    const int countedZones = int(GetValueOrDefault(Save::Quest.DicQuestValue, QuestType::PassChapter));
    // The larger number wins, because each source implies at least that many completed zones. With
    // current zone 5, 7 counted zones and a larger MaxZone, this completes zones 0 to 6 and
    // unlocks zones 0 to 7.
    const int completedCount = std::min(std::max(currentZone, countedZones), Constant::MaxZone);
    if (completedCount <= 0) return;
    for (int zone = 0; zone < completedCount; zone++) Save::User.CompleteZone(zone);
    for (int zone = 0; zone <= completedCount; zone++) Save::User.UnlockedZone(zone);  // also the next zone
}

// Adds the selected hero to the player's collection if it is missing.
void RecoverSelectedHero() {
    if (!Save::Skin.FindHero(Save::Hero.Skin)) Save::Skin.AddHero(Save::Hero.Skin);
}
void RecoverSelectedPet() {
    if (Save::Hero.HasPet()) Save::Pet.AddPet(Save::Hero.Pet);
}

// The keys are addresses, so passing a copy of a record finds no function and restores nothing.
const std::map<BaseDataSave*, void (*)()> recoveryByRecord = {
    {&Save::User, RecoverCompletedZones},
    {&Save::Zone, [] { Save::Zone.EndRunAndSelectNextZone(); }},
    {&Save::Skin, RecoverSelectedHero},
    {&Save::Pet, RecoverSelectedPet},
};
}  // namespace

void Recovery::RestoreFromOtherRecords(BaseDataSave& damagedRecord) {
    auto* recover = FindValue(recoveryByRecord, &damagedRecord);
    if (recover) (*recover)();
}

std::vector<std::string> Recovery::FindUnknownItemNames() {
    std::vector<std::string> unknownItems;
    auto addIfUnknown = [&unknownItems](const std::string& itemKind, const auto& table, int id) {
        const bool isKnown = table.Find(id);
        if (!isKnown) unknownItems.push_back(itemKind + " " + std::to_string(id));
    };
    // The selected hero may be missing from the collection, so it is checked separately. If it is
    // unknown and in both, the result names it twice.
    addIfUnknown("Hero", Base::Hero, Save::Hero.Skin);
    for (auto& [heroId, hero] : Save::Skin.Heroes()) addIfUnknown("Hero", Base::Hero, heroId);
    if (Save::Hero.HasPet()) addIfUnknown("Pet", Base::Pet, Save::Hero.Pet);
    for (auto& [petId, pet] : Save::Pet.Dictionary) addIfUnknown("Pet", Base::Pet, petId);
    for (auto& [id, equipment] : Save::Equipment.Pieces()) addIfUnknown("Equipment", Base::Equipment, equipment.Index);
    addIfUnknown("Zone", Base::Zone, Save::Zone.Zone);
    for (int zone : Save::User.CompletedZone) addIfUnknown("Zone", Base::Zone, zone);
    return unknownItems;
}
