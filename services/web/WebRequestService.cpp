#include "services/web/WebRequestService.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "server/ApiCall.h"
#include "services/web/ServerAddress.h"

namespace {
bool isTrusted = true;

void MaskSecrets(Value& json, const WebRequest& request) {
    if (json.AsList())
        for (Value& item : *json.AsList()) MaskSecrets(item, request);
    if (!json.AsMap()) return;
    for (auto& [name, value] : *json.AsMap()) {
        bool isSecret = name == "Token" || name == "IdToken" || name == "Claim" || name == "Progress" ||
                        (request.HasSecretId && (name == "Id" || name == "Name"));
        if (isSecret) value = "***";
        else if (name == "Metadata") value = Format("({0} bytes)", value.ToText().size());
    }
}

// Returns a body for the log, without secrets and large data.
std::string GetLogText(const std::string& body, const WebRequest& request) {
    std::string error;
    Value json = ParseJson(body, error);
    if (!json.AsMap() && !json.AsList()) return Format("({0} bytes)", body.size());
    MaskSecrets(json, request);
    return ToJson(json);
}

HttpRequest ToHttp(const WebRequest& request) {
    HttpRequest httpRequest{
        .Url = request.Url, .Method = GetEnumName(request.Method), .TimeOut = double(request.Timeout)};
    for (char& letter : httpRequest.Method) letter = char(std::toupper(letter));
    if (request.Method != WebRequestMethod::Get) {
        httpRequest.Body = request.Body();
        httpRequest.Headers["Content-type"] = "application/json";
        Log("[" + request.Name + "] Body: " + GetLogText(httpRequest.Body, request));
    }
    if (!request.ApiKey.empty()) httpRequest.Headers["x-api-key"] = request.ApiKey;
    if (!request.Token.empty()) httpRequest.Headers["Authorization"] = "Bearer " + request.Token;
    if (!request.ServerMark.empty()) httpRequest.Headers[ResponseHeader::DatabaseId] = request.ServerMark;
    return httpRequest;
}

class WebRequestService : public IWebRequestService {
public:
    Task<> OnInit(Architecture&) override { co_return; }

    Task<WebResponse> Send(WebRequest request) override {
        HttpRequest httpRequest = ToHttp(request);
        Log(httpRequest.Method + ": " + httpRequest.Url);
        HttpResponse httpResponse = co_await SendServerRequest(std::move(httpRequest));
        isTrusted = httpResponse.Error != HttpError::NotTrusted;
        WebResponse response{httpResponse.Status, httpResponse.GetErrorText(), std::move(httpResponse.Body),
                             std::move(httpResponse.Headers), httpResponse.Age};
        if (response.IsFailed()) LogWarning("[WebRequestService] " + response.Error);
        else Log("[WebResponse] " + GetLogText(response.RawText, request));
        co_return response;
    }
};
SERVICE(IWebRequestService, WebRequestService)
}  // namespace

bool IsServerCertificateTrusted() { return isTrusted; }

std::string WebRequest::Body() const {
    static const Value OmittedValues[] = {{}, 0, uint64_t{0}, 0., false};
    Value::Map members = Payload.AsMap() ? *Payload.AsMap() : Value::Map();
    std::erase_if(members, [](auto& member) { return std::ranges::count(OmittedValues, member.second) > 0; });
    return ToJson(members);
}
