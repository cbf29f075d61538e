#pragma once

// Prints, for each event, what a player earns who plays every day on easy without paying, and what its pass, missions
// and shop require. Returns false if a goal cannot be reached in the event's shortest period, or if a kill pass is
// completed too early. The tables must be loaded.
bool PrintEventBudget();
