#pragma once
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(OldPet, 15, int)
EVENT(OpenPet, 70, int)

// A pet that the player owns.
class PetSave {
public:
    int Id = -1;
    int Level = 0;
    bool IsNew = true;  // true until the player has looked at the pet
    FIELDS(Id, Level, IsNew)

    void Upgrade() { Level++; }
    void Old();
};

class PetsSave : public BaseDataSave {
public:
    std::map<int, PetSave> Dictionary;
    FIELDS(Dictionary)

    // Adds a pet to the player's collection, unless the player already owns it.
    PetSave& AddPet(int petId);
    // Like AddPet(), but also selects a new pet if the player has not selected any pet.
    PetSave& AddPetAndSelectIfNone(int petId);
    // Calls AddPet() or AddPetAndSelectIfNone().
    PetSave& Open(int unlockedPetId, bool keepSelectedPet);
    // Returns the pet with this ID, or nullptr if the player does not own it.
    PetSave* FindPet(int petId);
    // Returns the IDs of all owned pets, except for pets that this version of the game does not know.
    std::vector<int> GetOwnedPetIds() const;
    void BringUpToDate() override;
};

namespace Save {
extern PetsSave Pet;
}
