#include "services/account/ServerMark.h"

#include "engine/device/Preferences.h"
#include "save/Search.h"
#include "server/ApiCall.h"

namespace {
const std::string KnownKey = "ServerMark";
}  // namespace

std::string ServerMark::GetKnownMark() { return Preferences::GetText(KnownKey); }

bool ServerMark::UpdateFromResponse(const WebResponse& response) {
    auto* mark = FindValue(response.Headers, ResponseHeader::Mark);
    if (!mark || *mark == GetKnownMark()) return false;
    bool isRestored = !GetKnownMark().empty();
    if (isRestored) On::ServerRestored.Post();
    Preferences::Set(KnownKey, *mark);
    return isRestored;
}
