#pragma once
#include "engine/base/Geometry.h"

// The joystick and the keys that steer the player's hero. The scene of the battle implements this interface.
class SteeringInput {
public:
    virtual ~SteeringInput() = default;
    // Returns the current direction, or zero if the player does not steer.
    virtual Direction GetSteerDirection() const = 0;
};
