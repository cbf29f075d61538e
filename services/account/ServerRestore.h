#pragma once
#include "services/web/WebRequestService.h"

// Detects that the server's database was lost or restored from a backup. The server then has a new database ID. The
// device signs in again and uploads the data that the server has lost.
EVENT(ServerRestored, 1411)  // posted before the signed-in account is updated from the server

namespace ServerRestore {

// Returns the ID of the server's database that the device received at its last sign-in. Returns an empty string before
// the first sign-in.
std::string GetDatabaseIdAtLastSignIn();
// Called after the device has signed in. Returns true if the server's database was restored or lost since the last
// sign-in.
bool DetectServerDataLoss(const WebResponse& signInResponse);

}  // namespace ServerRestore
