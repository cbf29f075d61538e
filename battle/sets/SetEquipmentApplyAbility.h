#pragma once
#include "engine/world/Object.h"

// Gives a hero what the player's sets of gear promise.
class SetEquipmentApplyAbility : public Component {
public:
    // From his first ability on; later calls change nothing.
    void Apply();

private:
    void AddSet(const std::string& setName);
    bool applied = false;
};
