#pragma once
#include "engine/base/Event.h"
#include "save/run/Level.h"

// How a match went for the player.
struct DuelResult {
    bool Won = false;
    bool IsGivenUp = false;  // by the player, before a round was decided
};
EVENT(DuelDecided, 1701, DuelResult)  // the banners are still to come

// The way into a duel and out of it, for the screens of the tournament.
//
// A match counts from On::DuelDecided, and is handed over by exactly one post of On::TournamentVictory or
// On::TournamentDefeat, after its last banner. The duel books and pays nothing. Whoever leaves by the pause panel's
// home button has no result. The panel that listens, UITournament_Finish, hangs below TournamentGameScene
// (assets/screens/duel.ui).
namespace Duel {
// The scene to load, once there is an opponent.
constexpr const char* SceneName = "Tournament";

// Whom the player meets in the next duel.
inline void SetOpponent(const HeroPvpData& opponent) {
    Live::ZoneTour.Clear();
    Live::ZoneTour.HeroPvpDatas = {opponent};
}
}  // namespace Duel
