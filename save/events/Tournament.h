#pragma once
#include "content/arena/Tournament.h"
#include "save/Record.h"

// The player's rank in the current season of ranked duels.
class TournamentSave : public BaseDataSave {
public:
    std::vector<int> Battles;  // results of the placement battles: 1 = won, 0 = lost
    int Rank = 0;              // 0 = not ranked yet
    int Star = 0;
    int Point = 0;
    int NewRank = 0, NewStar = 0;  // code uses GetBestRank()
    // How many ranks and stars the last promotion has added. The menu announces it and resets both to 0.
    int NewRankAmount = 0, NewStarAmount = 0;
    bool RecalculateRankOldUser = false;  // whether the player has ever received a first rank; not used
    FIELDS(Battles, Rank, Star, Point, NewRank, NewStar, NewRankAmount, NewStarAmount, RecalculateRankOldUser)

    bool IsNoRank() const { return Rank < 1; }
    bool HasRank() const { return !IsNoRank(); }
    RankStarPair GetRankAndStar() const { return {Rank, Star}; }
    // Returns the best rank of the season, and the star that the player had in it.
    RankStarPair GetBestRank() const { return {NewRank, NewStar}; }
    // Whether the player has a new highest rank or star that was not announced yet.
    bool HasUnseenRankUp() const { return NewRankAmount > 0 || NewStarAmount > 0; }
    // Update the points and the rank after a duel. While a player has no rank, duels are placement battles: they do not
    // change the points, and after the last one, the player gets a rank that fits `playerPower`.
    void RecordVictory(int gainedPoints, float playerPower);
    void RecordDefeat(int lostPoints, float playerPower);
    // The established names of these functions. SubtractPoint() ignores the sign of `points`.
    void AddPoint(int points, float playerPower) { RecordVictory(points, playerPower); }
    void SubtractPoint(int points, float playerPower) { RecordDefeat(std::abs(points), playerPower); }
    struct RequiredPoints {
        int Current, Next;
    };
    // Returns the points required for the current star and for the next one.
    RequiredPoints GetLastAndNextPointRequire() const { return GetRequiredPoints(GetRankAndStar()); }
    // Returns the points required for a star and for the next one.
    static RequiredPoints GetRequiredPoints(RankStarPair rankAndStar);
    // Resets the record for a new season.
    void Clear() override;
    // Calculates the rank from the points if the table does not contain the stored rank.
    void BringUpToDate() override;

private:
    enum class PlacementResult { Lost = 0, Won = 1 };  // the values that `Battles` stores
    // Stores the result of a placement battle. Assigns the player's first rank after the last placement battle.
    void FinishPlacementBattle(PlacementResult result, float playerPower);
    void AddBattle(int battleResult, float playerPower) {
        FinishPlacementBattle(PlacementResult(battleResult), playerPower);
    }
    void AssignInitialRank(float playerPower);
    void SetRankAndStar(RankStarPair rankAndStar);
    // Updates the rank after the number of points has changed.
    void SetPointsAndUpdateRank(int newPoints);
    void SetBestRank(RankStarPair rankAndStar) {
        NewRank = rankAndStar.Rank;
        NewStar = rankAndStar.Star;
    }
    // If the current rank and star are the best of the season, stores them and lets the menu announce them.
    void UpdateBestRank();
    // Lets the menu announce how many ranks or stars the player has won. Ignores numbers that are not positive.
    void AnnounceIncrease(int rankIncrease, int starIncrease) {
        if (rankIncrease > 0) NewRankAmount = rankIncrease;
        if (starIncrease > 0) NewStarAmount = starIncrease;
    }
};

namespace Save {
extern TournamentSave Tournament;
}
