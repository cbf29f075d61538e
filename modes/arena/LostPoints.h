#pragma once
#include <vector>

// Distributes the points that a hero loses when another hero kills it.
struct LostPoints {
    int Total = 0;
    int GivenToKiller = 0;   // credited at once
    int DroppedAsStars = 0;  // lie on the ground as stars that any hero can collect

    // The sides of a fight and its winner. A victim drops all or a part of its lost points as stars. `Simulated` is an
    // exception: two bots fight where the player cannot see them, so the winner gets all points without stars.
    enum class FightType { PlayerWins, PlayerLoses, AmongBots, Simulated };
    // Calculates the loss of a killed hero that had `victimPoints`.
    static LostPoints Calculate(int victimPoints, FightType fightType);
    // Returns the fraction of its points that a killed hero loses.
    static float GetLostFraction(FightType fightType);
    static LostPoints SplitIntoKillerShareAndDrops(int lostPoints);
    // Splits `points` into at most `maxStarCount` stars. The first star gets the remainder. Omits stars without points.
    static std::vector<int> SplitPointsAcrossStars(int points, int maxStarCount);
};

// Rounds to the nearest integer; .5 is rounded to the even neighbor.
int RoundHalfToEven(float value);
