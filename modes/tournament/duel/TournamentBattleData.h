#pragma once
#include <array>
#include <string>

#include "framework/Events.h"

// One side of a duel.
struct TournamentUserData {
    static constexpr int Rounds = 3;

    std::string Name;
    int Skin = 0;
    std::array<TournamentRoundResult, Rounds> battleResults{};  // None for a round that is not played

    int PointWin() const;
};

// How a duel stands: the first side to win two rounds has won it.
struct TournamentBattleData {
    int CurrentBattleIndex = 0;  // the round that is on, from 0
    TournamentUserData Player, Competitor;

    // The round is over, with that result for the player; the next one is on. Ignored after the third.
    void SetEndRound(TournamentRoundResult result);
    // Win or Lose for the player once the match is decided, else None.
    TournamentRoundResult GetBattleCurrentResult() const;
};
