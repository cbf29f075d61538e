#pragma once

// How quick a person is, in real seconds. All that keeps a player from pressing what he does not mean counts by these.
namespace Reaction {
constexpr double HoldsBack = .1;           // once he has seen a thing, until he no longer taps on it by mistake
constexpr double Glance = 1 / 3.;          // until he has seen what has come into sight
constexpr double HammererHoldsBack = .67;  // as HoldsBack, for who taps on one spot again and again
constexpr double Rest = .76;               // without a tap, until he has stopped tapping on a spot
constexpr double Reading = 1;              // until he knows what the back key takes, which no button says
}  // namespace Reaction
