#pragma once
#include "content/arena/Tournament.h"
#include "save/Record.h"

// The player's standing in the season of ranked duels.
class TournamentSave : public BaseDataSave {
public:
    std::vector<int> Battles;  // before the first rank: 1 won, 0 lost
    int Rank = 0;              // 0: none yet
    int Star = 0;
    int Point = 0;
    int NewRank = 0;  // the highest standing that the player has been told of
    int NewStar = 0;
    int NewRankAmount = 0;  // what he has gained since; the menu says it and sets it to 0
    int NewStarAmount = 0;
    bool RecalculateRankOldUser = false;
    FIELDS(Battles, Rank, Star, Point, NewRank, NewStar, NewRankAmount, NewStarAmount, RecalculateRankOldUser)

    bool IsNoRank() const { return Rank < 1; }
    RankStarPair GetStanding() const { return {Rank, Star}; }
    // He has risen higher than he has been told.
    bool HasUnseenPromotion() const { return NewRankAmount > 0 || NewStarAmount > 0; }
    // A won and a lost duel. Without a rank, the player's power decides where he begins.
    void AddPoint(int point, float playerPower);
    void SubtractPoint(int point, float playerPower);
    struct PointRange {
        int Last, Next;
    };
    // The points of the star that is reached, and of the next one.
    PointRange GetLastAndNextPointRequire() const { return GetPointRange(GetStanding()); }
    // The same for any standing.
    static PointRange GetPointRange(RankStarPair standing);
    // The season is over.
    void Clear() override;
    // A rank that there is not follows from the points.
    void Fix() override;

private:
    void AddBattle(int result, float playerPower);
    void RankUp(int amount);
    void StarUp(int amount);
};

namespace Save {
extern TournamentSave Tournament;
}
