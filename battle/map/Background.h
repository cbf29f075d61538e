#pragma once
#include "engine/world/Object.h"

// Makes an object, such as the ground, follow the camera, so that it seems to be endless. Child objects, such as walls
// at the sides, move with it.
class Background : public Component {
public:
    bool OnlyVertical = false;  // the ground follows the camera only up and down
    bool OnlyHorizontal = false;
    FIELDS(OnlyVertical, OnlyHorizontal)

protected:
    void LateUpdate() override;
};
