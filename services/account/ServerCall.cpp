// Sends calls to the game's server.
#include "services/account/ServerCall.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "server/ApiCall.h"
#include "services/account/Account.h"
#include "services/account/AccountCall.h"
#include "services/account/AuthenticatorService.h"
#include "services/web/ServerAddress.h"

namespace {
// Sets the trusted clock to the server time in the response, unless a time server has responded or the server runs on
// this device.
void UpdateServerTime(const WebResponse& response) {
    // The server's clock is only a fallback for the time while the trusted clock is still
    // uncertain.
    const bool needsServerTime = UnbiasedTime::IsUncertain() && UsesRemoteServer();
    const std::string* serverTimeText = FindValue(response.Headers, ResponseHeader::Time);
    DateTime serverTime;
    const bool hasServerTime = serverTimeText && FromText(*serverTimeText, serverTime);
    // The header holds the time at which the server answered, so the response's age is added. For
    // example, 08:00:00 with an age of 3 seconds sets the clock to 08:00:03.
    if (needsServerTime && hasServerTime) UnbiasedTime::SetServerTime(serverTime.AddSeconds(response.Age));
}
}  // namespace

// Expects a path that starts with a slash, because it is appended directly to "/api/v1". The clock
// is updated before the response is returned, so the caller already sees the corrected time.
Task<WebResponse> SendRequest(std::string path, WebRequest request) {
    request.Url = GetServerAddress() + "/api/v1" + path;
    WebResponse response = co_await Game().GetService<IWebRequestService>()->Send(std::move(request));
    UpdateServerTime(response);
    co_return response;
}

Task<WebResponse> SendToServer(ServerCall call, Value payload, std::string userId) {
    // Missing services are reported as an error in the response, not as an exception, so callers
    // handle them like a failed connection.
    const bool hasServices = Game().GetService<IWebRequestService>() && Game().GetService<IAuthenticatorService>();
    if (!hasServices) co_return WebResponse{.Error = "The game's services have not started"};

    WebRequest request{.Name = call.Name,
                       .Method = call.Method,
                       .Timeout = call.Timeout,
                       .ApiKey = GetServerApiKey(),
                       .Payload = std::move(payload),
                       .HidesIdInLog = call.HidesIdInLog};
    // The placeholder in the path decides how the call is sent. Paths without it go out directly,
    // and `userId` is then ignored.
    const bool isAboutAccount = std::string_view(call.Path).find(AccountCall::IdPlaceholder) != std::string_view::npos;
    if (!isAboutAccount) co_return co_await SendRequest(call.Path, std::move(request));
    // The signed-in account's ID is recorded before sending, because a sign-in on the way can
    // switch accounts. SendAccountCall() receives the path separately, with the placeholder still
    // in it.
    AccountCall accountCall{.Path = call.Path,
                            .Request = std::move(request),
                            .TargetAccountId = std::move(userId),
                            .SignedInAccountId = Account::GetId(),
                            .FailsForOtherAccounts = call.FailsForOtherAccounts};
    co_return co_await SendAccountCall(std::move(accountCall));
}
