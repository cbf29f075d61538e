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
    int selected = Save::Zone.Zone < Constant::MaxZone ? Save::Zone.Zone : 0;
    int counted = int(GetValueOrDefault(Save::Quest.DicQuestValue, QuestType::PassChapter));
    int completed = std::min(std::max(selected, counted), Constant::MaxZone);
    for (int zone = 0; zone < completed; zone++) Save::User.CompleteZone(zone);
    for (int zone = 0; completed > 0 && zone <= completed; zone++) Save::User.UnlockedZone(zone);
}

// Adds the selected hero to the player's collection if it is missing.
void RecoverChosenHero() {
    if (!Save::Skin.FindHero(Save::Hero.Skin)) Save::Skin.Open(Save::Hero.Skin, true);
}
void RecoverChosenPet() {
    if (Save::Hero.Pet != -1) Save::Pet.Open(Save::Hero.Pet, true);
}

const std::map<BaseDataSave*, void (*)()> recoveries = {
    {&Save::User, RecoverCompletedZones},
    {&Save::Zone, [] { Save::Zone.MoveToNextZone(); }},
    {&Save::Skin, RecoverChosenHero},
    {&Save::Pet, RecoverChosenPet},
};
}  // namespace

void Recovery::RestoreRecordFromOthers(BaseDataSave& damagedRecord) {
    if (auto* recover = FindValue(recoveries, &damagedRecord)) (*recover)();
}

std::vector<std::string> Recovery::FindUnknownItemNames() {
    std::vector<std::string> unknownItems;
    auto addIfUnknown = [&](const char* kind, const auto& table, int id) {
        if (!table.Find(id)) unknownItems.push_back(kind + (" " + std::to_string(id)));
    };
    addIfUnknown("Hero", Base::Hero, Save::Hero.Skin);
    for (auto& [id, skin] : Save::Skin.Dictionary) addIfUnknown("Hero", Base::Hero, id);
    if (Save::Hero.Pet != -1) addIfUnknown("Pet", Base::Pet, Save::Hero.Pet);
    for (auto& [id, pet] : Save::Pet.Dictionary) addIfUnknown("Pet", Base::Pet, id);
    for (auto& [id, piece] : Save::Equipment.Dictionary) addIfUnknown("Equipment", Base::Equipment, piece.Index);
    addIfUnknown("Zone", Base::Zone, Save::Zone.Zone);
    for (int zone : Save::User.CompletedZone) addIfUnknown("Zone", Base::Zone, zone);
    return unknownItems;
}
