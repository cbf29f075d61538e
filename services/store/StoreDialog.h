#pragma once
#include "engine/device/Task.h"
#include "services/store/SimulatedStore.h"

// Opens the simulated store's dialog, in which the player confirms or cancels a purchase. Returns Buy or Cancel.
Task<SimulatedStoreResult> AskPlayerToPay(std::string price);
bool IsStoreDialogOpen();
