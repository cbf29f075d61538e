// The selected hero and pet, their power, and the state of the hero in the current campaign run. WornEquipment.cpp
// contains the gear that the hero wears.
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
// The player sees levels that start at 1, but the records store levels that start at 0.
int GetDisplayedHeroLevel(int heroId) {
    const SkinSave* ownedHero = Save::Skin.FindHero(heroId);
    return ownedHero ? ownedHero->Level + 1 : 0;
}

int GetDisplayedPetLevel(int petId) {
    const PetSave* ownedPet = Save::Pet.FindPet(petId);
    return ownedPet ? ownedPet->Level + 1 : 0;
}
}  // namespace

void HeroSave::SelectHero(int heroId) {
    SelectedHero() = heroId;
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
    const int levelSum = GetDisplayedHeroLevel(SelectedHero()) + GetDisplayedPetLevel(Pet);
    Power = uint64_t(std::nearbyint(powerPerLevel * float(levelSum) + heroPower)) + GetGearPower();
}

uint64_t HeroSave::GetGearPower() const {
    uint64_t totalPower = 0;
    for (auto& [slot, equipmentId] : Equipments)
        if (const EquipmentSave* piece = Save::Equipment.FindEquipment(equipmentId)) totalPower += piece->Power;
    return totalPower;
}

// Restores full health, and removes the levels and the maximum health that the hero has gained in the run.
void HeroSave::ResetRunState() {
    constexpr float fullHealth = 1;
    SetPerHp(fullHealth);
    SetLevel(/*progressToNextLevel=*/0, /*level=*/0);
    LearntHp = 0;
}

// If the selected hero or pet does not exist, selects the first hero or no pet.
void HeroSave::RepairHeroAndPet() {
    const bool isHeroAvailable = Save::Skin.FindHero(SelectedHero()) && Base::Hero.Find(SelectedHero());
    const bool isPetAvailable = Save::Pet.FindPet(Pet) && Base::Pet.Find(Pet);
    if (!isHeroAvailable) SelectedHero() = 0;
    if (!isPetAvailable) Pet = NoPet;
}

void HeroSave::Fix() {
    const HeroSave previous = *this;
    RepairHeroAndPet();
    RepairEquipmentSlots();
    const bool isUnchanged =
        SelectedHero() == previous.SelectedHero() && Pet == previous.Pet && Equipments == previous.Equipments;
    if (isUnchanged) return;
    UpdatePower();
    ScheduleWrite();
}
