/*
 * Detects a changed server database by comparing the ID in a sign-in response with the one saved
 * in the preferences.
 */
#include "services/account/ServerRestore.h"

#include "engine/device/Preferences.h"
#include "save/Search.h"
#include "server/ApiCall.h"

namespace {
const std::string LastDatabaseIdKey = "ServerMark";
}  // namespace

std::string ServerRestore::GetDatabaseIdAtLastSignIn() { return Preferences::GetText(LastDatabaseIdKey); }

bool ServerRestore::DetectServerDataLoss(const WebResponse& signInResponse) {
    const std::string* databaseId = FindValue(signInResponse.Headers, ResponseHeader::DatabaseId);
    if (!databaseId || *databaseId == GetDatabaseIdAtLastSignIn()) return false;
    // With no saved ID there is nothing to compare, so the first sign-in only stores the ID and
    // returns false.
    const bool isFirstSignIn = GetDatabaseIdAtLastSignIn().empty();
    if (!isFirstSignIn) On::ServerRestored.Post();
    Preferences::Set(LastDatabaseIdKey, *databaseId);
    return !isFirstSignIn;
}
