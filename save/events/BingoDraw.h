#pragma once
#include "content/events/Bingo.h"

// The result of a draw on the bingo card.
struct BingoDraw {
    int Cell = 0;                   // index of the drawn cell
    int Lines = 0;                  // number of lines that it completed
    std::vector<LootData> Rewards;  // rewards of rows, columns and diagonals, then of the number itself

    // Draws a random open cell, deducts a ticket and grants all rewards in a single write, so that nothing is lost if
    // the game is closed during the animation. The card must have an open cell.
    static BingoDraw DrawNumber();
};

// Whether the player has received the reward of a line. `index` counts the table rows of this kind.
bool IsBingoLinePaid(BingoType type, int index);
