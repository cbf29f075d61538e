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
constexpr std::string_view IdMark = "{id}";

bool IsAboutAccount(const ServerCall& call) { return std::string_view(call.Path).find(IdMark) != std::string::npos; }

std::string UrlOf(const ServerCall& call, const std::string& userId = "") {
    std::string path = call.Path;
    if (IsAboutAccount(call)) path.replace(path.find(IdMark), IdMark.size(), PercentEncode(userId));
    return GetServerAddress() + "/api/v1" + path;
}

// Every answer tells the time. It counts while no time server has answered, unless this server goes by the same clock.
void TakeTime(const WebResponse& answer) {
    auto* told = FindValue(answer.Headers, ResponseHeader::Time);
    DateTime now;
    bool isNeeded = UnbiasedTime::IsUncertain() && UsesRemoteServer();
    if (told && isNeeded && FromText(*told, now)) UnbiasedTime::SetServerTime(now.AddSeconds(answer.Age));
}

WebResponse Failure(const std::string& why) { return {.Error = why}; }
}  // namespace

Task<WebResponse> SendToServer(ServerCall call, Value payload, std::string userId) {
    auto* web = Game().GetService<IWebRequestService>();
    auto* account = Game().GetService<IAuthenticatorService>();
    if (!web || !account) co_return Failure("There is no way to the server");

    WebRequest request{.Name = call.Name,
                       .Method = call.Method,
                       .Timeout = call.Timeout,
                       .ApiKey = GetServerKey(),
                       .Payload = std::move(payload),
                       .HasSecretId = call.HasSecretId};
    if (!IsAboutAccount(call)) {
        request.Url = UrlOf(call);
        WebResponse response = co_await web->Send(std::move(request));
        TakeTime(response);
        co_return response;
    }

    const std::string own = Account::GetId();
    const bool isOwn = userId.empty() || userId == own;
    WebResponse response;
    // A refused token may be outdated, as the device has signed in again meanwhile, or the server was put back: then
    // once more with another one.
    for (int attempt = 0; attempt < 2; attempt++) {
        if (!co_await account->FetchToken(request.Token)) co_return Failure("Nobody is signed in");
        if (isOwn) userId = Account::GetId();  // which the server may just have named anew
        if (call.IsForOneAccount && userId != own) co_return Failure("The device belongs to another account");

        request.Url = UrlOf(call, userId);
        request.Token = Secrets::GetToken();
        request.ServerMark = ServerMark::GetKnownMark();
        response = co_await web->Send(request);
        TakeTime(response);
        if (response.ResponseCode != HttpStatus::Forbidden) break;
    }
    co_return response;
}
