#pragma once
#include <optional>
#include <string>

#include "engine/base/Geometry.h"

// Describes how a dropped item jumps to its position and how long it stays there.
struct DropMotion {
    static constexpr Vec NoOffset{0, .35f};

    std::optional<Vec> Offset;  // nullopt = random, up to one unit on each axis
    float Height = 2;
    float Duration = .5f;
    float Lifetime = 0;        // seconds until the item disappears; 0 = never
    std::string TemplateName;  // template of the item; empty = default for its type
};
