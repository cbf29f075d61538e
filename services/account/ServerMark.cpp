#include "services/account/ServerMark.h"

#include "engine/device/Preferences.h"
#include "save/Search.h"
#include "server/Call.h"

namespace {
const std::string KnownKey = "ServerMark";
}  // namespace

std::string ServerMark::Known() { return Preferences::Text(KnownKey); }

bool ServerMark::Note(const WebResponse& answer) {
    auto* mark = FindKey(answer.Headers, AnswerHeader::Mark);
    if (!mark || *mark == Known()) return false;
    bool hasForgotten = !Known().empty();
    if (hasForgotten) On::ServerPutBack.Post();
    Preferences::Set(KnownKey, *mark);
    return hasForgotten;
}
