#pragma once

// How quick a person is, in real seconds. All that keeps a player from pressing what he does not mean counts by these.
namespace Reaction {
constexpr double TapReactionTime = .1;        // once he has seen a thing, until he no longer taps on it by mistake
constexpr double GlanceTime = 1 / 3.;         // until he has seen what has come into sight
constexpr double RapidTapReactionTime = .67;  // as TapReactionTime, for who taps on one spot again and again
constexpr double TapPause = .76;              // without a tap, until he has stopped tapping on a spot
constexpr double ReadingTime = 1;             // until he knows what the back key takes, which no button says
}  // namespace Reaction
