#pragma once
#include "engine/pictures/FrameStyle.h"

class Picture;

// How GetColoredPicture() changes a picture.
struct Coloring {
    Edge Outline;         // also sets the only color of the picture; transparent = no outline, and all colors stay
    bool IsFlat = false;  // whether the picture has only two shades of this color, one of them for lines
    float SizeFactor = 1;
};

// Returns the picture in shades of the outline's color, with this outline. White parts stay white, and dark parts stay
// dark, unless the picture is flat. An outline makes the picture larger on all sides. Replaces everything that this
// function has changed before.
Picture GetColoredPicture(const Picture& picture, const Coloring& coloring);
