#pragma once
#include "engine/world/Object.h"

// An endless ground that follows the camera, together with its children, such as walls.
//
// Usage in a template:
//
//     ground      Ground ground=Meadow size=14;26  Background onlyVertical=true
//       left      Rect 1;40 x=-6 layer=Bound
//       right     Rect 1;40 x=6 layer=Bound
class Background : public Component {
public:
    bool OnlyVertical = false;  // the ground follows the camera only up and down
    bool OnlyHorizontal = false;
    FIELDS(OnlyVertical, OnlyHorizontal)

protected:
    void LateUpdate() override;
};
