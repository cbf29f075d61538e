#pragma once

// Prints what somebody who plays each day, on easy and without paying, gathers in the shortest turn of each event,
// beside what its pass, its missions and its shop ask for. False: something is out of his reach, or a pass for kills
// is over too soon. The tables are loaded.
bool PrintEventBudget();
