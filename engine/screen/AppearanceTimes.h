#pragma once

class Object;
struct ScreenSnapshot;

// Remembers when the visible buttons with irreversible effects appeared, so that they can ignore taps that were meant
// for something else.
namespace AppearanceTimes {
// Adds the buttons that have appeared since the last snapshot, and removes those that are now covered or hidden.
void Update(const ScreenSnapshot& snapshot);
// Returns the value of Time::RealTimeNow() at which the player notices a button with an irreversible effect. This is
// GlanceTime seconds after the button has appeared. Moving the button does not change the result. If no snapshot
// contains the button yet, the button counts as appearing now, so the result is in the future.
double GetTimePlayerNoticedButton(const Object& button);
}  // namespace AppearanceTimes
