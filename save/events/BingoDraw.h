#pragma once
#include "content/events/Bingo.h"

// The result of a draw on the bingo card.
struct BingoDraw {
    int CellIndex = 0;              // index of the drawn cell
    int CompletedLineCount = 0;     // number of lines that the draw has completed
    std::vector<LootData> Rewards;  // rewards of the completed lines, followed by the reward of the drawn number
};

// Draws a random number that is still open on the card, deducts a ticket and grants all rewards. All changes are saved
// in a single write, so nothing is lost if the game is closed during the animation. The card must have an open cell.
BingoDraw DrawBingoNumber();

// Whether the player has received a reward beside the card. `rewardPlace` is the side or the corner where the reward
// is shown. `lineIndex` is the row or column of the completed line, or 0 for a diagonal.
bool IsBingoLineRewardClaimed(BingoType rewardPlace, int lineIndex);
