#pragma once
#include "engine/base/Event.h"
#include "save/run/Level.h"

// The result of a match for the player.
struct DuelResult {
    bool Won = false;
    bool IsGivenUp = false;  // whether the player gave up before the first round was decided
};
EVENT(DuelDecided, 1701, DuelResult)  // posted before the result is shown

// Functions for screens that start a duel.
//
// The result of a match is final at On::DuelDecided. After the last banner, exactly one of On::TournamentVictory and
// On::TournamentDefeat follows. There is no result if the player leaves through the home button of the pause panel. The
// duel itself grants no points or rewards. UITournament_Finish does this, as a child of TournamentGameScene in
// assets/screens/duel.ui.
namespace Duel {
// The scene to load after SetOpponent().
constexpr const char* SceneName = "Tournament";

// Sets the opponent of the next duel.
inline void SetOpponent(const HeroPvpData& opponent) {
    Live::ZoneTour.Clear();
    Live::ZoneTour.HeroPvpDatas = {opponent};
}
}  // namespace Duel
