#pragma once
#include "engine/screen/Screen.h"

// The visible boxes of screens. Only for the implementation of Screens.

inline constexpr Rect Unclipped{-1e6f, -1e6f, 2e6f, 2e6f};
enum class ClosingBoxMode { Skip, Include };  // what to do with boxes whose closing animation is running

// Updates the layout of all screens and returns their visible boxes, from back to front.
std::vector<VisibleBox> LayOutScreensAndGetBoxes(ClosingBoxMode closingBoxMode);
// Updates the layout of a box that belongs to the world. Returns the box and its visible children, from back to front.
std::vector<VisibleBox> LayOutAndGetBoxes(Box& worldBox);
// Returns the visible boxes of a tree of objects, from back to front. `rootToScreen` is the transform of the root.
std::vector<VisibleBox> CollectVisibleBoxes(Object& root, const Transform& rootToScreen, ClosingBoxMode closingBoxMode);
