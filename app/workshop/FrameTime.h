#pragma once

// Renders one frame with 540 x 960 pixels and returns the duration in milliseconds.
double MeasureFrameTime();
// Returns the median duration of many frames, in milliseconds.
double MeasureMedianFrameTime();
