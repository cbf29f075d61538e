// Sends requests to the game's server, and writes the requests and responses to the log.
#include "services/web/WebRequestService.h"

#include "engine/base/Log.h"
#include "server/ApiCall.h"
#include "services/web/RequestLog.h"
#include "services/web/ServerAddress.h"

namespace {
bool wasLastCertificateRejected = false;  // see IsServerCertificateTrusted()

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

// Whether the value is null, false or the number 0. Requests do not contain such members, because the server assumes
// this value for each missing member.
bool CanBeOmitted(const Value& value) {
    if (value.AsText()) return false;  // ToNumber() would also convert the text "0"
    return value.IsNull() || value == Value(false) || value.ToNumber() == 0;
}

WebResponse CreateWebResponse(HttpResponse httpResponse) {
    return {.ResponseCode = httpResponse.Status,
            .Error = httpResponse.GetErrorText(),
            .RawText = std::move(httpResponse.Body),
            .Headers = std::move(httpResponse.Headers),
            .Age = httpResponse.Age};
}

void LogRequest(const WebRequest& request, const HttpRequest& httpRequest) {
    if (!httpRequest.Body.empty()) Log("[" + request.Name + "] Body: " + GetLogText(httpRequest.Body, request));
    Log(httpRequest.Method + ": " + httpRequest.Url);  // can contain the account's ID, which is no secret
}

void LogResponse(const WebRequest& request, const WebResponse& response) {
    if (response.IsFailed()) LogWarning("[WebRequestService] " + response.Error);
    else Log("[WebResponse] " + GetLogText(response.RawText, request));
}

class WebRequestService : public IWebRequestService {
public:
    Task<> OnInit(Architecture&) override { co_return; }

    Task<WebResponse> Send(WebRequest request) override {
        HttpRequest httpRequest = CreateHttpRequest(request);
        LogRequest(request, httpRequest);
        HttpResponse httpResponse = co_await SendServerRequest(std::move(httpRequest));
        wasLastCertificateRejected = httpResponse.Error == HttpError::NotTrusted;
        WebResponse response = CreateWebResponse(std::move(httpResponse));
        LogResponse(request, response);
        co_return response;
    }
};
SERVICE(IWebRequestService, WebRequestService)
}  // namespace

bool IsServerCertificateTrusted() { return !wasLastCertificateRejected; }

std::string WebRequest::Body() const {
    Value::Map members = Payload.AsMap() ? *Payload.AsMap() : Value::Map();
    std::erase_if(members, [](const auto& member) { return CanBeOmitted(member.second); });
    return ToJson(members);
}
