#pragma once
#include "engine/base/Geometry.h"

// The joystick and the keys that steer the player's hero. The scene of the battle implements this interface.
class SteeringInput {
public:
    virtual ~SteeringInput() = default;
    // Returns the current direction, or zero if the player does not steer.
    virtual Direction GetSteerDirection() const = 0;
    // Whether the player's thumb is back on the joystick after it has pressed a button, or the player steers with the
    // keys.
    virtual bool IsPlayerReady() const = 0;
};
