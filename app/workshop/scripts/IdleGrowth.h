#pragma once
#include <string>

// Leaves a copy of the game alone for an hour, as who goes to lunch does. Tells what the screen that it stands on costs
// more after that: a step, a picture or memory; nothing if all is well.
std::string FindGrowthWhileIdle();
