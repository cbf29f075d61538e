#pragma once
#include <vector>

// Distributes the points that a hero loses when killed by another hero.
struct LostPoints {
    int Total = 0;
    int ToKiller = 0;  // credited at once
    int AsStars = 0;   // dropped as stars that any hero can collect

    enum class Fight { PlayerWins, PlayerLoses, AmongBots, Unseen };
    // Calculates the loss of a hero who had `points`.
    static LostPoints Calculate(int points, Fight fight);
    // Divides points among at most `count` stars. The first star gets the remainder. Stars without points are left out.
    static std::vector<int> SplitIntoStars(int points, int count);
};

// Rounds to the nearest integer; .5 is rounded to the even neighbor.
int RoundHalfToEven(float points);
