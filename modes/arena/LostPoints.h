#pragma once
#include <vector>

// Distributes the points that a hero loses when another hero kills it.
struct LostPoints {
    int Total = 0;
    int ToKiller = 0;  // credited at once
    int AsStars = 0;   // dropped as stars that any hero can collect

    enum class Fight { PlayerWins, PlayerLoses, AmongBots, Unseen };
    // Calculates the loss of a killed hero that had `points`.
    static LostPoints Calculate(int points, Fight fight);
    // Splits `points` into at most `count` stars. The first star gets the remainder. Omits stars without points.
    static std::vector<int> SplitIntoStars(int points, int count);
};

// Rounds to the nearest integer; .5 is rounded to the even neighbor.
int RoundHalfToEven(float points);
