#pragma once
#include "engine/base/Geometry.h"

// How many icons are in a row, and how much they are shrunk.
struct IconGrid {
    int ColumnCount = 1;
    float Scale = 1;
};

// Returns a grid in which all icons fit into `area`. Starts with `normalColumnCount` columns of icons with `iconSize`.
// If there are too many icons, adds columns and shrinks the icons, but not to less than half of their size. `gap` is
// the distance between two icons.
IconGrid FitIconsIntoArea(int iconCount, Vec iconSize, Vec area, int normalColumnCount, float gap);
