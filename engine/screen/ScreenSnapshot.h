#pragma once
#include <vector>

#include "engine/base/Geometry.h"

class Box;
class Touchable;

// The boxes that reacted to touches at one moment, or covered others. Dereference the pointers only in the step of the
// snapshot, because the objects may not exist later.
struct ScreenSnapshot {
    struct BoxRecord {
        const Box* SourceBox;
        const Touchable* TouchTarget;  // component that would have received a touch on the box; nullptr if none
        Transform ToScreen;
        Rect ClipArea;
        Vec Size;
        Point RestPosition;  // position on the screen without the effects of scaling

        bool Contains(Point pixel) const;
    };

    double Time;                   // real time
    std::vector<BoxRecord> Boxes;  // from back to front

    static ScreenSnapshot Take();
    // Returns the component that would have received a touch at this pixel, or nullptr.
    const Touchable* FindTarget(Point pixel) const;
};
