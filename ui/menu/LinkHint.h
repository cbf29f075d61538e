#pragma once

// A hint to link the account to a sign-in provider, for players who would otherwise lose purchases with their device.
namespace LinkHint {
bool IsDue();
// Shows the hint as a toast. If the player leaves the Battle tab before there was time to read the hint, hides it, and
// IsDue() returns true again later.
void Show();
}  // namespace LinkHint
