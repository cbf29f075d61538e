#pragma once
#include <vector>

// Where the points go that a hero loses when another beats him.
struct LostPoints {
    int Total = 0;
    int ToKiller = 0;  // at once
    int AsStars = 0;   // for whoever picks them up

    enum class Fight { PlayerWins, PlayerLoses, AmongBots, Unseen };
    // Of a victim with so many points.
    static LostPoints Calculate(int points, Fight fight);
    // What each of so many stars is worth: the first takes what cannot be divided, and none is worth nothing.
    static std::vector<int> SplitIntoStars(int points, int count);
};

// To the nearest whole number, a half to the even one.
int RoundHalfToEven(float points);
