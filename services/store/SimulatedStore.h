#pragma once
#include <memory>

#include "services/store/Purchaser.h"

// The result of purchases in the simulated store. Tests and test scripts set it.
enum class SimulatedStoreResult {
    Ask,  // the player chooses in a dialog
    Buy,
    Cancel,
    Fail,
    Pending,        // the payment succeeds as soon as a test script sets another result
    ReportedLate,   // the payment succeeds, but is reported after the game's timeout
    ReportedTwice,  // the payment succeeds and is reported twice
    Silent,         // the store never responds
    Forged          // the store reports the payment with the receipt of another product
};

// Creates a simulated store, which shows a dialog and takes no money. Like a real store, it remembers unfinished
// purchases when the game restarts.
std::unique_ptr<IPurchase> CreateSimulatedStore();
void SetSimulatedStoreResult(SimulatedStoreResult result);
SimulatedStoreResult GetSimulatedStoreResult();
