// The selected hero and pet, and their power together with the gear, which is in WornEquipment.cpp.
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

void HeroSave::SetSkin(int heroId) {
    Skin = heroId;
    UpdatePower();
    On::SetSkin.Post(heroId);
}

void HeroSave::SetPet(int petId) {
    Pet = petId;
    UpdatePower();
    On::SetPet.Post(petId);
}

void HeroSave::UpdatePower() {
    const HeroEntity* heroRow = Base::Hero.Find(Skin);
    const int levelSum = GetDisplayedHeroLevel(Skin) + GetDisplayedPetLevel(Pet);
    const float levelPower = Constant::CofLevelHero * float(levelSum);  // the same for heroes and pets
    const float basePower = float(heroRow ? heroRow->Power : 0);
    Power = uint64_t(std::nearbyint(levelPower + basePower));
    for (auto& [slot, equipmentId] : Equipments)
        if (const EquipmentSave* equipment = Save::Equipment.FindEquipment(equipmentId)) Power += equipment->Power;
}

// Resets only what the hero has gained or lost in the current run.
void HeroSave::Clear() {
    PerHp = 1;
    LearntHp = 0;
    PerLevel = 0;
    Level = 0;
}

// If the selected hero or pet does not exist, selects the first hero or no pet.
void HeroSave::RepairHeroAndPet() {
    const bool isHeroAvailable = Save::Skin.FindHero(Skin) && Base::Hero.Find(Skin);
    const bool isPetAvailable = Save::Pet.FindPet(Pet) && Base::Pet.Find(Pet);
    if (!isHeroAvailable) Skin = 0;
    if (!isPetAvailable) Pet = NoPet;
}

void HeroSave::Fix() {
    const HeroSave previous = *this;
    RepairHeroAndPet();
    RepairEquipmentSlots();
    const bool isUnchanged = Skin == previous.Skin && Pet == previous.Pet && Equipments == previous.Equipments;
    if (isUnchanged) return;
    UpdatePower();
    BaseDataSave::Save();
}
