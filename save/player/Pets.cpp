/*
 * Stores the owned pets by ID and adds each only once: adding an owned pet again returns its
 * existing entry unchanged and posts no event.
 */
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

PetSave& PetsSave::AddPet(int petId) {
    if (PetSave* ownedPet = FindPet(petId)) return *ownedPet;
    PetSave& newPet = Dictionary[petId];
    newPet.Id = petId;
    On::OpenPet.Post(petId);
    return newPet;
}

PetSave& PetsSave::AddPetAndSelectIfNone(int petId) {
    // This check must come before AddPet(), after which FindPet() would find the pet in any case.
    // Adding an owned pet again does not select it.
    const bool isNewPet = !FindPet(petId);
    PetSave& pet = AddPet(petId);
    if (isNewPet && !Save::Hero.HasPet()) {
        Save::Hero.SetPet(petId);
        Save::Hero.ScheduleWrite();
    }
    return pet;
}

PetSave& PetsSave::Open(int unlockedPetId, bool keepSelectedPet) {
    return keepSelectedPet ? AddPet(unlockedPetId) : AddPetAndSelectIfNone(unlockedPetId);
}

PetSave* PetsSave::FindPet(int petId) { return FindValue(Dictionary, petId); }

std::vector<int> PetsSave::GetOwnedPetIds() const { return GetKeysFoundInTable(Dictionary, Base::Pet); }

void PetsSave::BringUpToDate() {
    // A level equal to the size of the table is still valid.
    for (auto& [id, pet] : Dictionary) pet.Level = std::clamp(pet.Level, 0, Base::UpgradePet.size());
}
