#pragma once
#include "services/web/WebRequestService.h"

// Each answer of the game's server bears a mark, which changes when it was put back from a backup or has lost
// everything. The device signs in anew then, and sees by its own book what the server has forgotten.
EVENT(ServerPutBack, 1411)  // he is still in the account in which it knew him

namespace ServerMark {

// The one that the server had when this device last signed in; empty before that.
std::string Known();
// Whether that answer comes from a server that has forgotten something since. One that tells no mark never has.
bool IsOther(const WebResponse& answer);
// The device has signed in there.
void Note(const WebResponse& answer);

}  // namespace ServerMark
