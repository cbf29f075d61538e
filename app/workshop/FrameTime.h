#pragma once

// Returns the time to render one frame with 540 x 960 pixels, in milliseconds. This is slightly larger than the game's
// window on a full-HD desktop.
double MeasureFrameTime();
// Returns the median of many frames, in milliseconds.
double MeasureMedianFrameTime();
