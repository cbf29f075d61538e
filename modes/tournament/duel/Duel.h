#pragma once
#include "engine/base/Event.h"
#include "save/run/Level.h"

// The result of a duel for the player.
struct DuelResult {
    bool Won = false;
    bool IsGivenUp = false;  // whether the player gave up in the first round
};
EVENT(DuelDecided, 1701, DuelResult)  // posted before the result is shown

// To start a duel, call SetOpponent() and load the scene `SceneName`.
//
// On::DuelDecided is posted as soon as the duel is decided. On::TournamentVictory or On::TournamentDefeat follows
// after the result has been shown. The duel itself grants no points or rewards. UITournament_Finish does this.
namespace Duel {
// The scene to load after SetOpponent().
constexpr const char* SceneName = "Tournament";

// Sets the opponent of the next duel.
inline void SetOpponent(const HeroPvpData& opponent) {
    Live::ZoneTour.Clear();
    Live::ZoneTour.HeroPvpDatas = {opponent};
}
}  // namespace Duel
