#pragma once
#include <string>

#include "engine/base/Geometry.h"

// How a piece of loot jumps to its place on the ground.
struct Hop {
    Vec By;
    float Height = 1;
    float Seconds = .5f;
    std::string Looks;  // the name of an item, if it is not to look like others of its kind
};
