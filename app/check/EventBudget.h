#pragma once

// Prints how much a player earns per day in each event, and how much its pass, missions and shop require. The player
// plays every day on easy and never pays. Returns false if a goal cannot be reached in the event's shortest period, or
// if a kill pass can be completed too early. The tables must be loaded.
bool PrintEventBudget();
