#pragma once
#include "engine/screen/Box.h"

// Draws the visible part of the scene: first the ground, then all shadows, then everything else from back to front.
// Call Screens::DrawAllScreens() afterwards.
void DrawWorld();

// Returns the objects that are drawn over the center of a box in the world, such as a health bar.
std::vector<Object*> FindObjectsDrawnOver(const Box& box);

// Draws an object and its children together, sorted by the position of the object. A group inside another group is
// drawn together with the outer group, unless its own order is not 0.
//
//     Enemy/Walker   SortingGroup
//       content      puppet=Zombie          # drawn together with the walker
//       ring         SortingGroup -1        # drawn below all fighters, because the order of fighters is 0
class SortingGroup : public Component {
public:
    int Order = 0;    // higher orders are drawn later
    float Depth = 0;  // draws the object as if it stood this many world units farther back
    FIELDS(Order, Depth)
};
