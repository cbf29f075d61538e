#pragma once
#include "engine/screen/Box.h"

// Draws the visible part of the scene: first the ground, then all shadows, then everything else from back to front. A
// figure is in front of a plant or obstacle if its feet are below the object's position.
// Call Screens::DrawAllScreens() afterwards.
void DrawWorld();

// Draws an object and its children together, so that no other object is drawn between them. A child with its own
// SortingGroup is drawn separately, unless the `Order` of the child is 0. Example of a template:
//
//     Enemy/Walker   SortingGroup
//       content      puppet=Zombie          # drawn together with the walker
//       ring         SortingGroup -1        # drawn before all fighters, so it is below them
class SortingGroup : public Component {
public:
    int Order = 0;    // objects with a higher order are drawn later
    float Depth = 0;  // draws the object as if it stood this many world units farther back
    FIELDS(Order, Depth)
};
