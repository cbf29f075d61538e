#pragma once
#include "engine/pictures/Recipe.h"

// Paints the layers of a recipe that is a sketch: shapes on a grid of 100 by 100 that lies over `area`, in pixels. Each
// gets a line, a shaded and a lit side, so that all that is sketched looks drawn by one hand.
//
//     Enemy/Blob   sketch=1.5 size=140                           # the width of its lines, on the grid
//       leg        stroke=44;80,44;95 thick=4 fill=#406030 joint=44;80 step=25
//       body       oval=50;55;34;30 fill=#8CD060
//         belly    oval=50;80;24;16 fill=#E0F4B0                 # on a shape: a flat marking, cut off at its border
//       eye        oval=42;50;4 fill=#201020 flat mirror=52
//       hat        Hat/Top w=.6 y=-.1                            # a layer without a shape moves all that it holds
void PaintSketch(const Recipe& sketch, Bitmap& target, const Rect& area);
