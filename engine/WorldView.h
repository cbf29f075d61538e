#pragma once
#include "engine/screen/Visual.h"

// What part of the world is seen, and how it is drawn.
namespace WorldView {
// Looks at a place of the world, with so many units from the lower to the upper border of the screen.
void Look(Point middle, float height);
Point Middle();
// How many units are seen from side to side and from below to above.
Vec Size();
// Where the world lies on the reference screen: Out tells the pixel of a place, In the place under a finger.
Space OnScreen();

// Draws all that is seen of the scene: first grounds, then shadows, then everything else, the farther before the
// nearer.
void Draw();
}  // namespace WorldView

// Its object and all below it are drawn together, as one thing that stands where its object is.
//
//     Enemy/Walker   SortingGroup
//       content      puppet=Zombie
//     Puddle         SortingGroup -1        # always under those with a higher order; it is 0 where nobody says
class SortingGroup : public Component {
public:
    int Order = 0;
    FIELDS(Order)
};
