#pragma once
#include "services/web/WebRequestService.h"

// The game's server bears a mark, which changes when it was put back from a backup or has lost everything. It refuses
// whoever names another one: the device signs in anew then, and sees by its own book what the server has forgotten.
EVENT(ServerRestored, 1411)  // a signed-in player is still in the account in which it knew him

namespace ServerMark {

// The one that the server had when this device last signed in; empty before that.
std::string GetKnownMark();
// The device has signed in there. True: the server has forgotten something since the last time.
bool UpdateFromResponse(const WebResponse& response);

}  // namespace ServerMark
