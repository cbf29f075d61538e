#pragma once
#include "save/run/Level.h"

// The way into a duel and out of it, for the screens of the tournament.
//
// A match is handed over by exactly one post of On::TournamentVictory or On::TournamentDefeat, after its last banner.
// The duel books and pays nothing. Whoever leaves by the pause panel's home button has no result. The panel that
// listens, UITournament_Finish, hangs below TournamentGameScene (assets/screens/duel.ui).
namespace Duel {
// The scene to load, once there is an opponent.
constexpr const char* Scene = "Tournament";

// Whom the player meets in the next duel.
inline void SetOpponent(const HeroPvpData& opponent) {
    Live::ZoneTour.Clear();
    Live::ZoneTour.HeroPvpDatas = {opponent};
}
}  // namespace Duel
