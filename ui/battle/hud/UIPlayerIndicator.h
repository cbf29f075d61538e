#pragma once
#include "engine/world/Object.h"

// Goes around the hero and points where he is steered. Nothing is seen of it while he stands.
class UIPlayerIndicator : public Component {
public:
    Object* icon = nullptr;  // looks to the right
    float radius = 1;        // how far from the middle it stands, in world units
    FIELDS(icon, radius)

protected:
    void LateUpdate() override;
};
