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

    // Gives the player a pet; one that he owns already stays as it is. `active`: it has been chosen already; otherwise
    // it comes along if the hero has none.
    PetSave& Open(int id, bool active);
    // The pet of that id if the player owns it.
    PetSave* Find(int id);
    // All that he owns and this version knows.
    std::vector<int> GetOwnedIds() const;
    void Fix() override;
};

namespace Save {
extern PetsSave Pet;
}
