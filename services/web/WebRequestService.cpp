// Sends requests to the game's server and logs them. The log contains no secrets.
#include "services/web/WebRequestService.h"

#include <set>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "server/ApiCall.h"
#include "services/web/ServerAddress.h"

namespace {
bool isCertificateTrusted = true;  // according to the last response

// Whether the log can show the value of this member. New members are hidden until they are added to the list.
bool CanBeLogged(const std::string& memberName, const WebRequest& request) {
    static const std::set<std::string> harmlessMembers = {
        "AppVersion", "AppleId",   "Avatar",     "Ban",        "CreatedAt", "EndTime",  "FacebookId",  "GoogleId",
        "NowTime",    "PhotoUrl",  "ProviderId", "Rank",       "Replaces",  "SaveMark", "SaveVersion", "Score",
        "SignedOut",  "StartTime", "UpdatedAt",  "UserAvatar", "UserId",    "UserName", "Value"};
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

// Returns a body for the log, without secrets and large data.
std::string GetLogText(const std::string& body, const WebRequest& request) {
    std::string error;
    Value json = ParseJson(body, error);
    const bool isObjectOrList = json.AsMap() || json.AsList();
    if (!isObjectOrList) return Format("({0} bytes)", body.size());
    MaskSecrets(/*name=*/"", json, request);
    return ToJson(json);
}

std::map<std::string, std::string> CreateHeaders(const WebRequest& request) {
    std::map<std::string, std::string> headers;
    if (!request.ApiKey.empty()) headers["x-api-key"] = request.ApiKey;
    if (!request.Token.empty()) headers["Authorization"] = "Bearer " + request.Token;
    if (!request.LastDatabaseId.empty()) headers[RequestHeader::LastDatabaseId] = request.LastDatabaseId;
    return headers;
}

// Returns the method's name as HTTP requires it, such as "POST".
std::string GetHttpMethodName(WebRequestMethod method) {
    std::string name = GetEnumName(method);
    for (char& letter : name) letter = char(std::toupper(letter));
    return name;
}

HttpRequest CreateHttpRequest(const WebRequest& request) {
    HttpRequest httpRequest{.Url = request.Url,
                            .Method = GetHttpMethodName(request.Method),
                            .Headers = CreateHeaders(request),
                            .TimeOut = double(request.Timeout)};
    const bool hasBody = request.Method != WebRequestMethod::Get;
    if (hasBody) {
        httpRequest.Body = request.Body();
        httpRequest.Headers["Content-type"] = "application/json";
    }
    return httpRequest;
}

// Whether the value is null, false or the number 0. The server assumes such a value if a member is missing.
bool CanBeOmitted(const Value& value) {
    if (value.AsText()) return false;  // ToNumber() would also convert the text "0"
    return value.IsNull() || value == Value(false) || value.ToNumber() == 0;
}

class WebRequestService : public IWebRequestService {
public:
    Task<> OnInit(Architecture&) override { co_return; }

    Task<WebResponse> Send(WebRequest request) override {
        HttpRequest httpRequest = CreateHttpRequest(request);
        if (!httpRequest.Body.empty()) Log("[" + request.Name + "] Body: " + GetLogText(httpRequest.Body, request));
        Log(httpRequest.Method + ": " + httpRequest.Url);  // can contain the account's ID, which is no secret
        HttpResponse httpResponse = co_await SendServerRequest(std::move(httpRequest));
        isCertificateTrusted = httpResponse.Error != HttpError::NotTrusted;
        WebResponse response{.ResponseCode = httpResponse.Status,
                             .Error = httpResponse.GetErrorText(),
                             .RawText = std::move(httpResponse.Body),
                             .Headers = std::move(httpResponse.Headers),
                             .Age = httpResponse.Age};
        if (response.IsFailed()) LogWarning("[WebRequestService] " + response.Error);
        else Log("[WebResponse] " + GetLogText(response.RawText, request));
        co_return response;
    }
};
SERVICE(IWebRequestService, WebRequestService)
}  // namespace

bool IsServerCertificateTrusted() { return isCertificateTrusted; }

std::string WebRequest::Body() const {
    Value::Map members = Payload.AsMap() ? *Payload.AsMap() : Value::Map();
    std::erase_if(members, [](const auto& member) { return CanBeOmitted(member.second); });
    return ToJson(members);
}
