#pragma once

struct Edge;
class Picture;

// Returns the picture in shades of the outline's color, with this outline. White parts stay white, and dark parts stay
// dark. With `keepsColors`, only the outline has the new color. An outline makes the picture larger on all sides.
// Replaces a color and an outline that this function has added before. If the color is transparent, returns the
// original picture.
Picture GetColoredPicture(const Picture& picture, const Edge& outline, bool keepsColors = false);
