#pragma once
#include <vector>

// Distributes the points that a hero loses when another hero kills it.
struct LostPoints {
    int Total = 0;
    int GivenToKiller = 0;   // credited at once
    int DroppedAsStars = 0;  // lie on the ground as stars that any hero can collect

    // The kind of fight in which a hero was killed. If the player wins, all lost points become stars on the ground. If
    // the player loses or two bots fight, the killer gets some of the points, and the rest becomes stars. In a
    // simulated fight, which happens between two bots that the player cannot see, the killer gets all points.
    enum class FightType { PlayerWins, PlayerLoses, AmongBots, Simulated };
    // Calculates how many points a killed hero loses. `victimPoints` is the number of points that it had.
    static LostPoints Calculate(int victimPoints, FightType fightType);
    // Returns the fraction of its points that a killed hero loses.
    static float GetLostFraction(FightType fightType);
    static LostPoints SplitIntoKillerShareAndDrops(int lostPoints);
    // Splits `points` into at most `maxStarCount` stars. The first star gets the remainder. Omits stars without points.
    static std::vector<int> SplitPointsAcrossStars(int points, int maxStarCount);
};

// Rounds to the nearest integer; .5 is rounded to the even neighbor.
int RoundHalfToEven(float value);
