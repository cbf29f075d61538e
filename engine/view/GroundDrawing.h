#pragma once
#include "engine/pictures/Picture.h"

// Draws things on the ground. Positions are in world units. The drawing coordinates are reference pixels; the y axis
// points down, and the world's origin is at the drawing origin.
namespace GroundDrawing {
inline Point ToPixel(Point position) { return {position.X * PixelsPerUnit, -position.Y * PixelsPerUnit}; }

struct PictureLook {
    float Size = 1;
    Color Tint;
    bool IsMirrored = false;
    float Rotation = 0;  // degrees
};
void DrawPicture(const Picture& picture, Point center, const PictureLook& look);

// Returns a lighter color, or a darker one if `change` is negative. A change of .1 means 10 %.
Color ChangeBrightness(Color color, float change);
}  // namespace GroundDrawing
