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
    bool IsNew = true;  // until the player has looked at it
    FIELDS(Id, Level, IsNew)

    void Upgrade() { Level++; }
    void Old();
};

class PetsSave : public BaseDataSave {
public:
    std::map<int, PetSave> Dictionary;
    FIELDS(Dictionary)

    // Adds a pet to the player's collection. If `active` is false and no pet is selected, selects it. Does nothing if
    // the player already owns the pet.
    PetSave& Open(int id, bool active);
    // Returns a pet that the player owns, or nullptr.
    PetSave* Find(int id);
    // Returns the IDs of all owned pets that this version of the game knows.
    std::vector<int> GetOwnedIds() const;
    void Fix() override;
};

namespace Save {
extern PetsSave Pet;
}
