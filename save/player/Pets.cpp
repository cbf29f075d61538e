#include "save/player/Pets.h"

#include "content/progression/Pet.h"
#include "content/progression/Upgrade.h"
#include "save/Search.h"
#include "save/player/Hero.h"

PetsSave Save::Pet;

void PetSave::Old() {
    IsNew = false;
    On::OldPet.Post(Id);
}

PetSave& PetsSave::Open(int petId, bool keepSelection) {
    if (PetSave* owned = FindPet(petId)) return *owned;
    PetSave& pet = Dictionary[petId];
    pet.Id = petId;
    On::OpenPet.Post(petId);
    if (Save::Hero.Pet == -1 && !keepSelection) {
        Save::Hero.SetPet(petId);
        Save::Hero.Save();
    }
    return pet;
}

PetSave* PetsSave::FindPet(int petId) { return FindValue(Dictionary, petId); }

std::vector<int> PetsSave::GetOwnedPetIds() const { return GetKnownKeys(Dictionary, Base::Pet); }

void PetsSave::Fix() {
    for (auto& [id, pet] : Dictionary) pet.Level = std::clamp(pet.Level, 0, Base::UpgradePet.size());
}
