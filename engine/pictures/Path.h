#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

// A line through the plane, in steps so short that they look round.
struct Path {
    std::vector<Point> Points;
    std::string Text;  // as it was written
    bool operator==(const Path&) const = default;
};
std::string ToText(const Path& path);

// By its middle and both radii, or one for a circle: "50;40;30;25".
struct OvalPath : Path {};
bool FromText(std::string_view text, OvalPath& result);

// Round through its points and back to the first. One with "!" is a corner: "20;80,50;10!,80;80".
struct ClosedPath : Path {};
bool FromText(std::string_view text, ClosedPath& result);

// The same with two ends.
struct OpenPath : Path {};
bool FromText(std::string_view text, OpenPath& result);

// Straight from corner to corner and back to the first.
struct AngularPath : Path {};
bool FromText(std::string_view text, AngularPath& result);
