/*
 * Remembers the server's database ID in the preferences and compares it with the one in each
 * sign-in response.
 */
#include "services/account/ServerMark.h"

#include "engine/device/Preferences.h"
#include "save/Search.h"
#include "server/ApiCall.h"

namespace {
const std::string LastDatabaseIdKey = "ServerMark";
}  // namespace

std::string ServerMark::GetLastDatabaseId() { return Preferences::GetText(LastDatabaseIdKey); }

bool ServerMark::CheckForServerRestore(const WebResponse& signInResponse) {
    const std::string* databaseId = FindValue(signInResponse.Headers, ResponseHeader::DatabaseId);
    if (!databaseId || *databaseId == GetLastDatabaseId()) return false;
    const bool isFirstSignIn = GetLastDatabaseId().empty();
    if (!isFirstSignIn) On::ServerRestored.Post();
    // Stored after the event is posted. If the game ends before this line, the next sign-in
    // detects the change again.
    Preferences::Set(LastDatabaseIdKey, *databaseId);
    return !isFirstSignIn;
}
