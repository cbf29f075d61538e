#pragma once

// Assumptions about the player's reaction times, in real seconds. They prevent unintended clicks.
namespace Reaction {
// From noticing a button until the player can stop a tap that was meant for something else.
constexpr double TapReactionTime = .1;
constexpr double GlanceTime = 1 / 3.;         // from the appearance of a button until the player has noticed it
constexpr double RapidTapReactionTime = .67;  // like TapReactionTime, but while the player taps rapidly
constexpr double TapPause = .76;              // after this time without a tap, the player has stopped tapping rapidly
constexpr double ReadingTime = 1;  // until the player has read what the back key will do, because no button shows it
}  // namespace Reaction
