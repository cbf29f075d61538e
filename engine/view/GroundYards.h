#pragma once
#include "engine/view/GroundShape.h"

// Finds out which large objects have yards that touch each other.
void FindNeighborsOfYards(std::span<GroundObject> objects);

// The longest trodden path between two large objects, in world units.
constexpr float MaxPathLength = 16;
// Finds out between which large objects trodden paths can lead. For a path, `objects` must contain everything that is
// nearer to it than its length.
void FindPathsBetweenObjects(std::span<GroundObject> objects);
// Returns the distance from the nearest position between `start` and `end`.
float GetDistanceFromLine(Point position, Point start, Point end);

// The rest is only for the implementation of GroundShape, which explains depths.

constexpr float FarOutside = -20;  // depth at a position without any shape in the neighborhood

// Returns the larger value, but with a smooth transition while the difference is below `smoothness`.
float GetSmoothMax(float a, float b, float smoothness);
// Returns the depth in the yards, which are the areas around large objects.
float GetDepthInYards(const GroundShape& shape, Point position, std::span<const GroundObject> objects);
// Returns the depth in the trodden paths between large objects.
float GetDepthInPaths(const GroundShape& shape, Point position, std::span<const GroundObject> objects);
// Returns how much deeper a position in a river is because the river gets wider around its islands.
float GetWideningAtIslands(const GroundShape& river, Point position, std::span<const GroundObject> objects);
// Returns the depth in the ground without its islands. It is negative on an island.
float GetDepthOutsideIslands(const GroundShape& shape, Point position, std::span<const GroundObject> objects);
