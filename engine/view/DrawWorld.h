#pragma once
#include "engine/screen/Box.h"

// Draws the visible part of the scene: first the ground, then all shadows, then everything else from back to front.
// Call Screens::DrawAllScreens() afterwards.
void DrawWorld();

// Finds the tree of boxes that contains `box`, such as the health bar of a fighter. Returns the objects that are drawn
// over the center of this tree.
std::vector<Object*> FindObjectsDrawnOverRootBox(const Box& box);

// Draws an object and its children together, sorted by the position of the object. A group inside another group is only
// sorted separately if it has its own order, such as -1. With the order 0, the groups are drawn together.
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
