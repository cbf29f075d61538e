#pragma once

// Prints the player's daily income in each event, and the requirements of its pass, missions and shop. The player plays
// every day on easy difficulty and never pays.
// Returns false if a goal cannot be reached in the event's shortest period, or if a pass that counts kills can be
// completed too early. The tables must be loaded.
bool PrintAndCheckEventGoals();
