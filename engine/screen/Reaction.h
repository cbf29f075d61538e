#pragma once

// Assumptions about the player's reaction times, in real seconds. They prevent unintended clicks.
namespace Reaction {
// Time from noticing a button until the player can stop a tap that was meant for something else.
constexpr double TapReactionTime = .1;
constexpr double GlanceTime = 1 / 3.;         // time from the appearance of a button until the player has noticed it
constexpr double RapidTapReactionTime = .67;  // like TapReactionTime, but during rapid taps
constexpr double TapPause = .76;              // time without a tap after which the player has stopped tapping rapidly
// Time that the player needs to understand what the back key will do. Longer than for a button, which shows its effect.
constexpr double ReadingTime = 1;
}  // namespace Reaction
