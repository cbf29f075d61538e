#pragma once
#include "engine/world/Object.h"

// The ring on the ground that marks the player's hero, as long as he is there. While he walks, a pointer goes around it
// and shows where he is steered.
class UIPlayerIndicator : public Component {
public:
    Object* ring = nullptr;
    Object* icon = nullptr;  // the pointer; it looks to the right
    float radius = 1;        // how far from the middle it stands, in world units
    FIELDS(ring, icon, radius)

protected:
    void LateUpdate() override;
};
