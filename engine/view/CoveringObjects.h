#pragma once
#include "engine/screen/Box.h"

// Returns the objects that are drawn over the center of a box in the world, such as the health bar of a fighter. Tests
// use this to check that players can see the box. If `box` is inside other boxes, the center of the outermost box
// counts.
std::vector<Object*> FindObjectsDrawnOverRootBox(const Box& box);
