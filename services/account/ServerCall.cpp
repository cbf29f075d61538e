#include "services/account/ServerCall.h"

#include "engine/device/Form.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "server/ApiCall.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/Secrets.h"
#include "services/account/ServerMark.h"
#include "services/web/ServerAddress.h"

namespace {
constexpr std::string_view IdPlaceholder = "{id}";

bool HasAccountId(const ServerCall& call) {
    return std::string_view(call.Path).find(IdPlaceholder) != std::string::npos;
}

std::string BuildUrl(const ServerCall& call, const std::string& userId = "") {
    std::string path = call.Path;
    if (HasAccountId(call)) path.replace(path.find(IdPlaceholder), IdPlaceholder.size(), PercentEncode(userId));
    return GetServerAddress() + "/api/v1" + path;
}

// Sets the trusted clock to the server time in the response, unless a time server has responded or the server runs on
// this device.
void UpdateServerTime(const WebResponse& response) {
    auto* serverTime = FindValue(response.Headers, ResponseHeader::Time);
    DateTime now;
    bool isNeeded = UnbiasedTime::IsUncertain() && UsesRemoteServer();
    if (serverTime && isNeeded && FromText(*serverTime, now)) UnbiasedTime::SetServerTime(now.AddSeconds(response.Age));
}

WebResponse MakeFailure(const std::string& message) { return {.Error = message}; }
}  // namespace

Task<WebResponse> SendToServer(ServerCall call, Value payload, std::string userId) {
    auto* web = Game().GetService<IWebRequestService>();
    auto* account = Game().GetService<IAuthenticatorService>();
    if (!web || !account) co_return MakeFailure("The game's services have not started");

    WebRequest request{.Name = call.Name,
                       .Method = call.Method,
                       .Timeout = call.Timeout,
                       .ApiKey = GetServerApiKey(),
                       .Payload = std::move(payload),
                       .HasSecretId = call.HasSecretId};
    if (!HasAccountId(call)) {
        request.Url = BuildUrl(call);
        WebResponse response = co_await web->Send(std::move(request));
        UpdateServerTime(response);
        co_return response;
    }

    const std::string accountId = Account::GetId();
    const bool isSignedInUser = userId.empty() || userId == accountId;
    WebResponse response;
    // The token may be outdated because the device has signed in again or the server was restored from a backup. So a
    // rejected call is repeated once with a new token.
    constexpr int maxAttempts = 2;
    for (int attempt = 0; attempt < maxAttempts; attempt++) {
        if (!co_await account->FetchToken(request.Token)) co_return MakeFailure("No account is signed in");
        if (isSignedInUser) userId = Account::GetId();  // FetchToken() may have switched to another account
        if (call.FailsOnAccountSwitch && userId != accountId)
            co_return MakeFailure("The device belongs to another account");

        request.Url = BuildUrl(call, userId);
        request.Token = Secrets::GetAccountToken();
        request.ServerMark = ServerMark::GetLastDatabaseId();
        response = co_await web->Send(request);
        UpdateServerTime(response);
        if (response.ResponseCode != HttpStatus::Forbidden) break;
    }
    co_return response;
}
