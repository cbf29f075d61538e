#pragma once
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"

// A lobby's card of one hero who waits for the battle.
class HeroWaiting : public Component {
public:
    Text *txtName = nullptr, *txtPower = nullptr;
    Puppet *sg = nullptr, *sgPet = nullptr;
    FIELDS(txtName, txtPower, sg, sgPet)

    // No pet for -1. The player's own name stands out.
    void Set(const std::string& name, uint64_t power, int skinId, int petId, bool isPlayer);
};
