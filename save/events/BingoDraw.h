#pragma once
#include "content/events/Bingo.h"

// The result of a draw on the bingo card.
struct BingoDraw {
    int Cell = 0;                   // index of the drawn cell
    int Lines = 0;                  // number of lines that the draw has completed
    std::vector<LootData> Rewards;  // rewards of the completed lines, then of the number itself

    // Draws a random open cell, deducts a ticket and grants all rewards in a single write. If the game is closed during
    // the animation, nothing is lost. The card must have an open cell.
    static BingoDraw DrawNumber();
};

// Whether the player has received the reward of a line. `index` is the position of its row among the table rows of this
// type.
bool IsBingoLinePaid(BingoType type, int index);
