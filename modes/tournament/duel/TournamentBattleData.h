#pragma once
#include <array>
#include <string>

#include "framework/Events.h"

// The results of one side of a duel.
struct TournamentUserData {
    static constexpr int Rounds = 3;

    std::string Name;
    int Skin = 0;
    std::array<TournamentRoundResult, Rounds> battleResults{};  // None for rounds that were not played

    int PointWin() const;
};

// The state of a duel. The first side to win two rounds wins the duel.
struct TournamentBattleData {
    int CurrentBattleIndex = 0;  // code uses the functions below
    TournamentUserData Player, Competitor;

    int CurrentRoundIndex() const { return CurrentBattleIndex; }
    bool IsFirstRound() const { return CurrentRoundIndex() == 0; }
    bool AreAllRoundsOver() const { return CurrentRoundIndex() >= TournamentUserData::Rounds; }

    // Stores the player's result of the current round and continues with the next round. Has no effect after the last
    // round.
    void SetEndRound(TournamentRoundResult playerResult);
    // Returns Win or Lose for the player, or None if the duel is not decided.
    TournamentRoundResult GetDuelResult() const;
    TournamentRoundResult GetBattleCurrentResult() const { return GetDuelResult(); }
};
