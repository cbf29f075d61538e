#pragma once
#include "engine/screen/Box.h"

// Draws what the camera sees of the scene: first grounds, then shadows, then everything else, the farther before the
// nearer. Screens are drawn over it by Screens::Draw.
void DrawWorld();

// What is drawn over the middle of a box that stands in the world, such as a health bar.
std::vector<Object*> FindObjectsDrawnOver(const Box& box);

// Its object and all below it are drawn together, as one thing that stands where its object is. Inside another group
// it counts only if it names an order: so a fighter's ring lies on the ground, under those who stand beside him.
//
//     Enemy/Walker   SortingGroup
//       content      puppet=Zombie
//     Puddle         SortingGroup -1        # always under those with a higher order; it is 0 where nobody says
class SortingGroup : public Component {
public:
    int Order = 0;
    float Depth = 0;  // in units: among those of its order it is drawn as if it stood so much farther back
    FIELDS(Order, Depth)
};
