#include "services/account/ServerCall.h"

#include "engine/device/Form.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "server/ApiCall.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/Secrets.h"
#include "services/account/ServerRestore.h"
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
    const bool needsServerTime = UnbiasedTime::IsUncertain() && UsesRemoteServer();
    const std::string* serverTimeText = FindValue(response.Headers, ResponseHeader::Time);
    DateTime serverTime;
    const bool hasServerTime = serverTimeText && FromText(*serverTimeText, serverTime);
    if (needsServerTime && hasServerTime) UnbiasedTime::SetServerTime(serverTime.AddSeconds(response.Age));
}

WebResponse MakeFailure(const std::string& message) { return {.Error = message}; }

Task<WebResponse> Send(IWebRequestService& web, WebRequest request) {
    WebResponse response = co_await web.Send(std::move(request));
    UpdateServerTime(response);
    co_return response;
}

// Sends a call with the token of the signed-in account.
Task<WebResponse> SendWithToken(IWebRequestService& web, IAuthenticatorService& authenticator, ServerCall call,
                                WebRequest request, std::string userId) {
    const std::string initialAccountId = Account::GetId();
    const bool isForSignedInUser = userId.empty() || userId == initialAccountId;
    WebResponse response;
    std::string rejectedToken;
    // The token may be outdated because the device has signed in again or the server was restored from a backup. So a
    // rejected call is repeated once with a new token.
    constexpr int maxAttempts = 2;
    for (int attempt = 0; attempt < maxAttempts; attempt++) {
        const bool hasToken = co_await authenticator.FetchToken(rejectedToken);
        if (!hasToken) co_return MakeFailure("No account is signed in");
        // FetchToken() may have switched to another account.
        const std::string accountId = isForSignedInUser ? Account::GetId() : userId;
        const bool hasSwitchedAccount = accountId != initialAccountId;
        if (hasSwitchedAccount && call.FailsOnAccountSwitch)
            co_return MakeFailure("The device belongs to another account");

        request.Url = BuildUrl(call, accountId);
        request.Token = Secrets::GetAccountToken();
        request.DatabaseId = ServerRestore::GetLastDatabaseId();
        response = co_await Send(web, request);
        const bool isTokenRejected = response.ResponseCode == HttpStatus::Forbidden;
        if (!isTokenRejected) break;
        rejectedToken = request.Token;
    }
    co_return response;
}
}  // namespace

Task<WebResponse> SendToServer(ServerCall call, Value payload, std::string userId) {
    auto* web = Game().GetService<IWebRequestService>();
    auto* authenticator = Game().GetService<IAuthenticatorService>();
    if (!web || !authenticator) co_return MakeFailure("The game's services have not started");

    WebRequest request{.Name = call.Name,
                       .Method = call.Method,
                       .Timeout = call.Timeout,
                       .ApiKey = GetServerApiKey(),
                       .Payload = std::move(payload),
                       .HasSecretId = call.HasSecretId};
    if (HasAccountId(call)) co_return co_await SendWithToken(*web, *authenticator, call, std::move(request), userId);
    request.Url = BuildUrl(call);
    co_return co_await Send(*web, std::move(request));
}
