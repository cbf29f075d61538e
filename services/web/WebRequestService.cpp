#include "services/web/WebRequestService.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "server/ApiCall.h"
#include "services/web/ServerAddress.h"

namespace {
bool isTrusted = true;

void Mask(Value& json, const WebRequest& request) {
    if (json.AsList())
        for (Value& item : *json.AsList()) Mask(item, request);
    if (!json.AsMap()) return;
    for (auto& [name, value] : *json.AsMap()) {
        bool isSecret = name == "Token" || name == "IdToken" || name == "Claim" || name == "Progress" ||
                        (request.HasSecretId && (name == "Id" || name == "Name"));
        if (isSecret) value = "***";
        else if (name == "Metadata") value = Format("({0} bytes)", value.ToText().size());
    }
}

// A body as the log may have it.
std::string Masked(const std::string& body, const WebRequest& request) {
    std::string error;
    Value json = ParseJson(body, error);
    if (!json.AsMap() && !json.AsList()) return Format("({0} bytes)", body.size());
    Mask(json, request);
    return ToJson(json);
}

HttpRequest ToHttp(const WebRequest& request) {
    HttpRequest http{.Url = request.Url, .Method = NameOf(request.Method), .TimeOut = double(request.Timeout)};
    for (char& letter : http.Method) letter = char(std::toupper(letter));
    if (request.Method != WebRequestMethod::Get) {
        http.Body = request.Body();
        http.Headers["Content-type"] = "application/json";
        Log("[" + request.Name + "] Body: " + Masked(http.Body, request));
    }
    if (!request.ApiKey.empty()) http.Headers["x-api-key"] = request.ApiKey;
    if (!request.Token.empty()) http.Headers["Authorization"] = "Bearer " + request.Token;
    if (!request.ServerMark.empty()) http.Headers[ResponseHeader::Mark] = request.ServerMark;
    return http;
}

class WebRequestService : public IWebRequestService {
public:
    Task<> OnInit(Architecture&) override { co_return; }

    Task<WebResponse> Send(WebRequest request) override {
        HttpRequest http = ToHttp(request);
        Log(http.Method + ": " + http.Url);
        HttpResponse answer = co_await SendServerRequest(std::move(http));
        isTrusted = answer.Error != HttpError::NotTrusted;
        WebResponse response{answer.Status, answer.GetErrorText(), std::move(answer.Body), std::move(answer.Headers),
                             answer.Age};
        if (response.IsFailed()) LogWarning("[WebRequestService] " + response.Error);
        else Log("[WebResponse] " + Masked(response.RawText, request));
        co_return response;
    }
};
SERVICE(IWebRequestService, WebRequestService)
}  // namespace

bool IsServerTrusted() { return isTrusted; }

std::string WebRequest::Body() const {
    static const Value Omitted[] = {{}, 0, uint64_t{0}, 0., false};
    Value::Map members = Payload.AsMap() ? *Payload.AsMap() : Value::Map();
    std::erase_if(members, [](auto& member) { return std::ranges::count(Omitted, member.second) > 0; });
    return ToJson(members);
}
