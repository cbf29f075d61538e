#include "services/account/ServerMark.h"

#include "engine/device/Preferences.h"
#include "save/Search.h"
#include "server/Call.h"

namespace {
const std::string KnownKey = "ServerMark";

std::string MarkIn(const WebResponse& answer) {
    auto* mark = FindKey(answer.Headers, AnswerHeader::Mark);
    return mark ? *mark : "";
}
}  // namespace

std::string ServerMark::Known() { return Preferences::Text(KnownKey); }

bool ServerMark::IsOther(const WebResponse& answer) {
    std::string mark = MarkIn(answer);
    return !mark.empty() && mark != Known();
}

void ServerMark::Note(const WebResponse& answer) { Preferences::Set(KnownKey, MarkIn(answer)); }
