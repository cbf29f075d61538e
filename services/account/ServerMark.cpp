#include "services/account/ServerMark.h"

#include "engine/device/Preferences.h"
#include "save/Search.h"
#include "server/ApiCall.h"

namespace {
const std::string KnownKey = "ServerMark";
}  // namespace

std::string ServerMark::GetLastDatabaseId() { return Preferences::GetText(KnownKey); }

bool ServerMark::CheckForServerRestore(const WebResponse& signInResponse) {
    auto* mark = FindValue(signInResponse.Headers, ResponseHeader::DatabaseId);
    if (!mark || *mark == GetLastDatabaseId()) return false;
    bool isRestored = !GetLastDatabaseId().empty();
    if (isRestored) On::ServerRestored.Post();
    Preferences::Set(KnownKey, *mark);
    return isRestored;
}
