#pragma once
#include "server/Server.h"

// Returns the built-in server, and starts it if necessary. Returns nullptr if it cannot start.
Server* GetOrStartBuiltInServer();
// Returns the folder with the built-in server's database.
std::string GetBuiltInServerFolder(const std::string& profileFolder);
// Stops the built-in server. The next call that needs the server starts it again.
void StopBuiltInServer();
// Makes the built-in server fail in a certain way, also after it was started again. Used by test scripts.
void SetBuiltInServerFailure(SimulatedServerFailure failure);
