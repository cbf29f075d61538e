#pragma once
#include "engine/pictures/FrameStyle.h"

class Picture;

// How GetColoredPicture() changes a picture.
struct Coloring {
    // Also sets the main color of the picture. Transparent = no outline, and all colors stay.
    Edge Outline{.Width = 0, .Tint = {0, 0, 0, 0}};
    // Whether this color is mixed into the whole picture, which keeps a part of its own colors. Otherwise, it replaces
    // all hues, and gray parts do not change.
    bool IsTint = false;
    float SizeFactor = 1;
};

// Returns the picture in shades of the outline's color, with this outline. Light parts stay light, and dark parts stay
// dark. An outline makes the picture larger on all sides. Replaces everything that this function has changed before.
Picture GetColoredPicture(const Picture& picture, const Coloring& coloring);
