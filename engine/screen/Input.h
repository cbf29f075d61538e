#pragma once
#include <string_view>

#include "engine/base/Fields.h"

class Touchable;

ENUM(Key, Escape, Enter, Backspace, Up, Down, Left, Right, W, A, S, D)

// What fingers and keys do. The window and play scripts feed it; what it sets off happens inside the call. Places are
// in pixels of the reference screen, from the upper left corner.
namespace Input {
void FingerDown(int finger, Point position);
void FingerMove(int finger, Point position);
void FingerUp(int finger);

// What a finger that goes down there takes hold of, or nothing: only what its owner can have seen, or means without
// looking, as steering.
Touchable* FindTouchableAt(Point position);
// Whether that would take something from a player who can't mean it yet, as it has just come up, perhaps under the taps
// that he goes on with there. It sinks under his finger all the same.
bool IsTooEarlyToTap(Point position);

// Takes all fingers and keys away at once, without pressing anything: nobody will tell when they let go.
void ReleaseAll();

void KeyDown(Key key);
void KeyUp(Key key);
// Text for the input field that was touched last.
void TypeText(std::string_view text);

// Whether a key went down since the last step.
bool WasPressed(Key key);
bool IsDown(Key key);
// Forgets what went down in this step; each step of the world ends with it.
void ClearPresses();
}  // namespace Input
