#pragma once
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"

// Shows a hero in the lobby: name, power, appearance and pet.
class HeroWaiting : public Component {
public:
    Text *txtName = nullptr, *txtPower = nullptr;
    Puppet *sg = nullptr, *sgPet = nullptr;
    FIELDS(txtName, txtPower, sg, sgPet)

    // Shows a hero. No pet is shown if `petId` is -1. The name of the player is highlighted.
    void Set(const std::string& name, uint64_t power, int skinId, int petId, bool isPlayer);
};
