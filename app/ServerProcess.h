#pragma once
#include "server/ServerSettings.h"

// Runs a server in this process until Ctrl-C or the signal SIGTERM.
void RunServerUntilStopped(const ServerSettings& settings);
