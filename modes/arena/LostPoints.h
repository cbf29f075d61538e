#pragma once
#include <vector>

// Distributes the points that a hero loses when another hero kills it.
struct LostPoints {
    int Total = 0;
    int GivenToKiller = 0;   // credited at once
    int DroppedAsStars = 0;  // lie on the ground as stars that any hero can collect

    // `Simulated` means that one bot kills another outside of the screen, without a fight. The killer then gets all
    // points, because no hero is there to collect stars.
    enum class FightType { PlayerWins, PlayerLoses, AmongBots, Simulated };
    // Calculates the loss of a killed hero that had `victimPoints`.
    static LostPoints Calculate(int victimPoints, FightType fightType);
    static LostPoints SplitBetweenKillerAndStars(int lostPoints);
    // Splits `points` into at most `maxStarCount` stars. The first star gets the remainder. Omits stars without points.
    static std::vector<int> SplitIntoStars(int points, int maxStarCount);
};

// Rounds to the nearest integer; .5 is rounded to the even neighbor.
int RoundHalfToEven(float value);
