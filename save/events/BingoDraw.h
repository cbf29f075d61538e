#pragma once
#include "content/events/Bingo.h"

// One draw on the bingo card, with all that it has brought.
struct BingoDraw {
    int Cell = 0;                   // its place on the card
    int Lines = 0;                  // that it has completed
    std::vector<LootData> Rewards;  // of rows, columns and diagonals in this order, then of the number

    // Takes a ticket, marks one of the open cells and gives what is due, all in one write: however the game ends
    // while the draw is shown, nothing is lost. There must be an open cell.
    static BingoDraw DrawNumber();
};

// Whether the player has had the reward that is the `index`-th of its kind in the table of lines.
bool IsBingoLinePaid(BingoType kind, int index);
