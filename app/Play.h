#pragma once
#include "app/Options.h"

// The folder that keeps what the player owns, unless the options name another.
std::string GetDefaultProfile();

// The two ways to play the game. Each returns what the program shall end with.

// In a window, until the player leaves.
int PlayInWindow(const Options& options);
// By the script that the first argument names.
int RunScript(const Options& options);
