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

PetSave& PetsSave::Open(int id, bool active) {
    if (PetSave* owned = Find(id)) return *owned;
    PetSave& pet = Dictionary[id];
    pet.Id = id;
    On::OpenPet.Post(id);
    if (Save::Hero.Pet == -1 && !active) {
        Save::Hero.SetPet(id);
        Save::Hero.Save();
    }
    return pet;
}

PetSave* PetsSave::Find(int id) { return FindValue(Dictionary, id); }

std::vector<int> PetsSave::GetOwnedIds() const { return KnownKeys(Dictionary, Base::Pet); }

void PetsSave::Fix() {
    for (auto& [id, pet] : Dictionary) pet.Level = std::clamp(pet.Level, 0, Base::UpgradePet.size());
}
