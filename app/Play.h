#pragma once
#include "app/Options.h"

// Returns the folder for the player's records, which the option --profile can replace.
std::string GetDefaultProfile();

// Plays in a window until the player quits. Returns the program's exit code.
int PlayInWindow(const Options& options);

// Runs the play script that the first argument names. Returns the program's exit code.
int RunScript(const Options& options);
