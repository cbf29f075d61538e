#pragma once
#include <optional>
#include <string>

#include "engine/base/Geometry.h"

// How a piece of loot jumps to its place on the ground, and how long it lies there.
struct DropMotion {
    static constexpr Vec NoOffset{0, .35f};

    std::optional<Vec> Offset;  // up to a unit aside, if nothing is said
    float Height = 2;
    float Duration = .5f;
    float Lifetime = 0;    // seconds until it is gone; 0: it waits for whoever comes
    std::string ItemName;  // the name of an item, if it is not to look like others of its kind
};
