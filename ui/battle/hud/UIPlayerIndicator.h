#pragma once
#include "engine/world/Object.h"

// A ring on the ground that marks the player's hero. While the player steers, a pointer on the ring shows the
// direction.
class UIPlayerIndicator : public Component {
public:
    Object* ring = nullptr;
    Object* icon = nullptr;  // the pointer; its picture points to the right
    float radius = 1;        // distance of the pointer from the center, in world units
    FIELDS(ring, icon, radius)

protected:
    void LateUpdate() override;
};
