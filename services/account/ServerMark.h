#pragma once
#include "services/web/WebRequestService.h"

// The server's mark is the ID of its database. It changes when the database was lost or restored from a backup. The
// server rejects calls with an outdated mark, so that the device signs in again and uploads what the server has lost.
EVENT(ServerRestored, 1411)  // posted before the signed-in account is updated from the server

namespace ServerMark {

// Returns the server's mark at this device's last sign-in, or an empty text before the first one.
std::string GetKnownMark();
// Called after the device has signed in. Returns true if the server's database was restored or lost since the last
// sign-in.
bool UpdateFromResponse(const WebResponse& response);

}  // namespace ServerMark
