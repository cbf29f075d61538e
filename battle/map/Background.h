#pragma once
#include "engine/world/Object.h"

// The ground of a map goes on for ever: its object stays below the camera, and walls that are parts of it go along.
//
//     ground      Ground ground=Meadow size=14;26  Background onlyVertical=true
//       left      Rect 1;40 x=-6 layer=Bound
//       right     Rect 1;40 x=6 layer=Bound
class Background : public Component {
public:
    bool OnlyVertical = false;  // the map leads up and down only
    bool OnlyHorizontal = false;
    FIELDS(OnlyVertical, OnlyHorizontal)

protected:
    void LateUpdate() override;
};
