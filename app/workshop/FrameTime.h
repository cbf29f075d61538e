#pragma once

// Milliseconds until a picture of the game stands finished in 540 x 960 pixels, a little more than the window that the
// game opens on a full-HD desktop.
double MeasureFrameTime();
// The median of many.
double MeasureMedianFrameTime();
