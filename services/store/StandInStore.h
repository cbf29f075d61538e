#pragma once
#include <memory>

#include "services/store/Purchaser.h"

// How the stand-in ends a purchase. Scripts and tests choose.
enum class SimulatedStoreResult {
    Ask,  // as the player says in its dialog
    Buy,
    Cancel,
    Fail,
    Pending,  // waits for the money until another ending is chosen
    Late,     // is paid, and says so when the game has given up
    Twice,    // is paid, and says so twice
    Silent,   // never answers
    Forged    // says "paid" with a receipt for something else
};

// No store sells this game yet. A dialog plays the part of one: it takes no money, and remembers what is not finished
// across a restart, as a store does.
std::unique_ptr<IPurchase> MakeStandInStore();
void SetSimulatedStoreResult(SimulatedStoreResult ending);
