// Removes secrets from the log of the requests to the game's server. Shows only members that are known to be harmless,
// so that a new member cannot reveal a secret by mistake.
#include "services/web/RequestLog.h"

#include <set>

#include "engine/base/Format.h"

namespace {
// Whether the log can show the value of this member.
bool CanBeLogged(const std::string& memberName, const WebRequest& request) {
    static const std::set<std::string> harmlessMembers = {
        "AppVersion", "AppleId",   "Avatar",     "Ban",        "CreatedAt", "EndTime",  "FacebookId",  "GoogleId",
        "NowTime",    "PhotoUrl",  "ProviderId", "Rank",       "Replaces",  "SaveMark", "SaveVersion", "Score",
        "SignedOut",  "StartTime", "UpdatedAt",  "UserAvatar", "UserId",    "UserName", "Value"};
    // These two contain a secret in some requests, such as the ID of a device.
    const bool isIdOrName = memberName == "Id" || memberName == "Name";
    return isIdOrName ? !request.HidesIdInLog : harmlessMembers.contains(memberName);
}

// Replaces secrets and the content of cloud saves in a request or response. `name` is the name of the member that
// contains the value, also for an element of a list.
void MaskSecrets(const std::string& name, Value& value, const WebRequest& request) {
    const bool isCloudSave = name == "Metadata";
    if (isCloudSave) {
        value = Format("({0} bytes)", value.ToText().size());
    } else if (Value::List* elements = value.AsList()) {
        for (Value& element : *elements) MaskSecrets(name, element, request);
    } else if (Value::Map* members = value.AsMap()) {
        for (auto& [memberName, member] : *members) MaskSecrets(memberName, member, request);
    } else if (!CanBeLogged(name, request)) {
        value = "***";
    }
}
}  // namespace

std::string GetLogText(const std::string& body, const WebRequest& request) {
    std::string error;
    Value json = ParseJson(body, error);
    const bool isObjectOrList = json.AsMap() || json.AsList();
    if (!isObjectOrList) return Format("({0} bytes)", body.size());
    MaskSecrets(/*name=*/"", json, request);
    return ToJson(json);
}
