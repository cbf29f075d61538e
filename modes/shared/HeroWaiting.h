#pragma once
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"

// Shows a hero in the lobby: name, power, appearance and pet.
class HeroWaiting : public Component {
public:
    Text *txtName = nullptr, *txtPower = nullptr;
    Puppet *sg = nullptr, *sgPet = nullptr;
    FIELDS(txtName, txtPower, sg, sgPet)

    struct HeroInfo {
        std::string Name;
        uint64_t Power;
        int SkinId;
        int PetId;  // -1 = no pet
        bool IsPlayer;
    };
    // Shows a hero. The name of the player has another color than the names of bots.
    void Set(const HeroInfo& hero);

private:
    void ShowPet(int petId);
};
