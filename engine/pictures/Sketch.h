#pragma once
#include "engine/pictures/PictureRecipe.h"

// Draws a sketch, which is a picture that consists of shapes on a grid of 100 × 100 units. `area` is the position of
// the grid in pixels. Example:
//
//     Enemy/Blob   sketch=1.5 size=140                           # outlines are 1.5 grid units wide
//       leg        stroke=44;80,44;95 thick=4 fill=#406030 joint=44;80 step=25
//       body       oval=50;55;34;30 fill=#8CD060
//         belly    oval=50;80;24;16 fill=#E0F4B0                 # a shape inside the body
//       eye        oval=42;50;4 fill=#201020 flat mirror=52      # no outline; a mirrored copy is the other eye
//       hat        Hat/Top w=.6 y=-.1                            # draws the sketch Hat/Top smaller and higher
//
// A shape has an outline, a shaded side and a highlight. A shape inside another shape has no outline, shade or
// highlight, and is clipped to the outer shape.
//
// When a figure walks, its legs rotate by `step` degrees around their `joint`.
void PaintSketch(const PictureRecipe& sketchRecipe, Bitmap& target, const Rect& area);

// Returns how far the shapes of a sketch extend beyond its grid, as a fraction of the grid's size. The result depends
// on the position of the limbs.
float GetSketchOverhang(const PictureRecipe& sketchRecipe);
