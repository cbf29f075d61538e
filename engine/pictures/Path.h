#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

// A curve, approximated by short straight lines.
struct Path {
    std::vector<Point> Points;
    std::string Text;  // the source text
    bool operator==(const Path&) const = default;
};
std::string ToText(const Path& path);

// An ellipse, given by its center and radii: "50;40;30;25". With a single radius, it is a circle.
struct OvalPath : Path {};
bool FromText(std::string_view text, OvalPath& result);

// A closed smooth curve through several points, such as "20;80,50;10!,80;80". "!" marks a corner.
struct ClosedPath : Path {};
bool FromText(std::string_view text, ClosedPath& result);

// An open smooth curve through several points. "!" marks a corner.
struct OpenPath : Path {};
bool FromText(std::string_view text, OpenPath& result);

// A closed polygon.
struct AngularPath : Path {};
bool FromText(std::string_view text, AngularPath& result);
