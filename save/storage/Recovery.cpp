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
// The quests count the zones that were won, and nobody stands in a zone without having won those before it.
void RecoverWonZones() {
    int chosen = Save::Zone.Zone < Constant::MaxZone ? Save::Zone.Zone : 0;
    int counted = int(GetAmount(Save::Quest.DicQuestValue, QuestType::PassChapter));
    int won = std::min(std::max(chosen, counted), Constant::MaxZone);
    for (int zone = 0; zone < won; zone++) Save::User.CompleteZone(zone);
    for (int zone = 0; won > 0 && zone <= won; zone++) Save::User.UnlockedZone(zone);
}

// Whom he has chosen was his.
void RecoverChosenHero() {
    if (!Save::Skin.Find(Save::Hero.Skin)) Save::Skin.Open(Save::Hero.Skin, true);
}
void RecoverChosenPet() {
    if (Save::Hero.Pet != -1) Save::Pet.Open(Save::Hero.Pet, true);
}

const std::map<BaseDataSave*, void (*)()> recoveries = {
    {&Save::User, RecoverWonZones},
    {&Save::Zone, [] { Save::Zone.MoveToNextZone(); }},
    {&Save::Skin, RecoverChosenHero},
    {&Save::Pet, RecoverChosenPet},
};
}  // namespace

void Recovery::RestoreFromOtherRecords(BaseDataSave& record) {
    if (auto* recover = FindValue(recoveries, &record)) (*recover)();
}

std::vector<std::string> Recovery::FindUnknownItems() {
    std::vector<std::string> strays;
    auto check = [&](const char* kind, const auto& table, int id) {
        if (!table.Find(id)) strays.push_back(kind + (" " + std::to_string(id)));
    };
    check("Hero", Base::Hero, Save::Hero.Skin);
    for (auto& [id, skin] : Save::Skin.Dictionary) check("Hero", Base::Hero, id);
    if (Save::Hero.Pet != -1) check("Pet", Base::Pet, Save::Hero.Pet);
    for (auto& [id, pet] : Save::Pet.Dictionary) check("Pet", Base::Pet, id);
    for (auto& [id, piece] : Save::Equipment.Dictionary) check("Equipment", Base::Equipment, piece.Index);
    check("Zone", Base::Zone, Save::Zone.Zone);
    for (int zone : Save::User.CompletedZone) check("Zone", Base::Zone, zone);
    return strays;
}
