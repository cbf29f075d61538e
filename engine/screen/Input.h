#pragma once
#include <string_view>

#include "engine/base/Fields.h"

class Touchable;

ENUM(Key, Escape, Enter, Backspace, Up, Down, Left, Right, W, A, S, D)

// Touch and keyboard input. The window and test scripts call these functions, which immediately notify the touched
// components. Positions are in pixels of the reference screen, from the upper left corner.
namespace Input {
void HandleFingerDown(int fingerId, Point position);
void HandleFingerMove(int fingerId, Point position);
void HandleFingerUp(int fingerId);

// Returns the component that would receive a touch at this position, or nullptr. Ignores components that have appeared
// too recently for the player to see, unless they accept such touches.
Touchable* FindTouchableAt(Point position);
// Whether a tap at this position is probably not intended, because it would have an irreversible effect and the button
// has only just appeared. The button still shows that it is pressed, but is not clicked.
bool IsUnintendedTap(Point position);

// Ends all touches without clicks and releases all keys. Call it when the window stops receiving input.
void ReleaseFingersAndKeys();

void HandleKeyDown(Key key);
void HandleKeyUp(Key key);
// Inserts the text into the focused text field, if there is one.
void TypeText(std::string_view text);

// Whether the key was pressed since the last EndStep().
bool WasKeyPressed(Key key);
bool IsKeyDown(Key key);
// Resets WasKeyPressed() for all keys, and updates which component each finger touches. Call it at the end of each
// step.
void EndStep();
}  // namespace Input
