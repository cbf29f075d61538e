#pragma once
#include "content/Schema.h"

// Prints how hard each zone is for a hero who took the usual way there, and draws from each chest 100,000 times. Faults
// are a step in the climb, a zone without anything new, and a chest that gives other rarities than its weights say.
void PrintBalance(Faults& faults);

// How far that hero has come when he is strong enough for a zone.
struct UsualStrength {
    int Level = 0;
    int Pieces = 0;  // that he wears
    int GearLevel = 0;
    double Rarity = 0;  // of those on average: 1.5 is between Uncommon and Rare
};
UsualStrength UsualStrengthAt(int zone);
