#pragma once
#include "app/Options.h"

// Returns the default folder for the player's records. The option --profile selects another folder.
std::string GetDefaultProfileFolder();

// Plays in a window until the player quits. Returns the program's exit code.
int RunGameInWindow(const Options& options);

// Runs the test script whose path is the first argument. Returns the program's exit code.
int RunTestScript(const Options& options);
