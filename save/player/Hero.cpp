// The selected hero and pet, their power, and the state of the hero in the current campaign run. WornEquipment.cpp
// contains the gear that the hero wears.
//
// This record is written only after a call of ScheduleWrite(), so that a run is never saved in the middle of a change.
// The callers of SelectHero() and SetPet() do this.
#include "save/player/Hero.h"

#include <cmath>

#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/player/Equipments.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"

HeroSave Save::Hero;

namespace {
// Returns how many levels of a hero or pet count for the power. Records store the first level as 0, but it counts, too.
template <class OwnedHeroOrPet>
int CountLevels(const OwnedHeroOrPet* owned) {
    return owned ? owned->Level + 1 : 0;
}
}  // namespace

void HeroSave::SelectHero(int heroId) {
    StoreSelectedHero(heroId);
    UpdatePower();
    On::SetSkin.Post(heroId);
}

void HeroSave::SetPet(int petId) {
    Pet = petId;
    UpdatePower();
    On::SetPet.Post(petId);
}

void HeroSave::UpdatePower() {
    constexpr float powerPerLevel = Constant::CofLevelHero;  // the same for heroes and pets
    const HeroEntity* heroRow = Base::Hero.Find(SelectedHero());
    const float heroPower = float(heroRow ? heroRow->Power : 0);
    const int levelCount = CountLevels(Save::Skin.FindHero(SelectedHero())) + CountLevels(Save::Pet.FindPet(Pet));
    Power = uint64_t(std::nearbyint(powerPerLevel * float(levelCount) + heroPower)) + GetGearPower();
}

uint64_t HeroSave::GetGearPower() const {
    uint64_t totalPower = 0;
    for (auto& [slot, equipmentId] : Equipments)
        if (const EquipmentSave* piece = Save::Equipment.FindEquipment(equipmentId)) totalPower += piece->Power;
    return totalPower;
}

void HeroSave::ResetRunState() {
    PerHp = 1;  // full health
    Level = 0;
    PerLevel = 0;  // progress to the next level
    LearntHp = 0;  // additional health from cards
}

// If the selected hero or pet does not exist, selects the first hero or no pet.
void HeroSave::RepairHeroAndPet() {
    const bool isHeroAvailable = Save::Skin.FindHero(SelectedHero()) && Base::Hero.Find(SelectedHero());
    const bool isPetAvailable = Save::Pet.FindPet(Pet) && Base::Pet.Find(Pet);
    constexpr int firstHero = 0;  // all players own this hero
    if (!isHeroAvailable) StoreSelectedHero(firstHero);
    if (!isPetAvailable) Pet = NoPet;
}

void HeroSave::BringUpToDate() {
    const HeroSave previous = *this;
    RepairHeroAndPet();
    RepairEquipmentSlots();
    const bool isUnchanged =
        SelectedHero() == previous.SelectedHero() && Pet == previous.Pet && Equipments == previous.Equipments;
    if (isUnchanged) return;
    UpdatePower();
    ScheduleWrite();
}
