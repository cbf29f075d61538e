#include "services/web/ServerAddress.h"

#include "engine/base/Time.h"
#include "framework/Settings.h"
#include "server/Keys.h"
#include "services/web/BuiltInServer.h"
#include "services/web/ServerScript.h"

namespace {
constexpr size_t KeyBytes = 16;
const std::string UnreachableAddress = "http://127.0.0.1:0";  // an address where no server can listen

Task<HttpResponse> SimulateTimeout(double requestTimeout) {
    const double timeout = requestTimeout > 0 ? requestTimeout : HttpRequest::IdleTimeout;
    co_await RealTimeDelay(timeout);
    co_return HttpResponse{.Error = HttpError::TimedOut};
}

// Sends a request while a test script runs, and simulates the failures that the script has requested. Blocks the main
// thread until the response arrives, so that no simulated time passes. Returns the response in the next step.
Task<HttpResponse> SendRequestDuringTest(HttpRequest request) {
    if (GetSimulatedConnection().IsSilent) co_return co_await SimulateTimeout(request.TimeOut);
    HttpResponse response;
    if (GetSimulatedConnection().IsUntrusted) response.Error = HttpError::NotTrusted;
    else response = SendHttpRequestAndWait(std::move(request));
    co_await NextFrame();
    co_return response;
}
}  // namespace

std::string GetServerAddress() {
    if (!UsesBuiltInServer()) return GetUrlSetting("ServerAddress");
    if (GetSimulatedConnection().IsOff) return UnreachableAddress;
    const Server* builtInServer = GetOrStartBuiltInServer();
    return builtInServer ? builtInServer->GetAddress() : UnreachableAddress;
}

std::string GetServerApiKey() {
    static const std::string key = Keys::MakeRandomId(KeyBytes);
    return UsesBuiltInServer() ? key : GetSetting("ApiKey");
}

bool UsesBuiltInServer() { return GetSetting("ServerAddress").empty() || Clock::GetSimulatedTime(); }

bool IsServerOnThisDevice() {
    // Requests without encryption are only allowed to a server on this device, see engine/device/Http.cpp.
    return UsesBuiltInServer() || GetServerAddress().starts_with("http://");
}

bool UsesRemoteServer() { return !UsesBuiltInServer() || Clock::GetSimulatedTime(); }

Task<HttpResponse> SendServerRequest(HttpRequest request) {
    const bool isScriptRunning = Clock::GetSimulatedTime().has_value();
    return isScriptRunning ? SendRequestDuringTest(std::move(request)) : SendHttpRequest(std::move(request));
}
