// Sends HTTP requests and follows redirects. The library can block for a long time, for example while it looks up a
// host. So each transfer runs on its own thread, which is abandoned after a timeout.
#include "engine/device/Http.h"

#include <algorithm>
#include <csignal>
#include <future>
#include <thread>

#include "engine/base/Time.h"
#include "engine/device/HttpTransfer.h"

namespace {
using SteadyClock = std::chrono::steady_clock;
using Duration = std::chrono::duration<double>;

constexpr int MaxRedirects = 5;

// Blocks the signal SIGPIPE in this thread. Otherwise, it would end the program when OpenSSL writes to a connection
// that the server has closed.
void PreventExitWhenServerDisconnects() {
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
}

SteadyClock::time_point GetDeadline(double timeout) {
    return SteadyClock::now() + std::chrono::duration_cast<SteadyClock::duration>(Duration(timeout));
}

// Waits until the response has arrived or the deadline has passed. Gives up earlier if the host's address is not found
// in time, because the library has no time limit for the DNS lookup. Returns false if there is no response.
bool WaitForResponse(const std::future<HttpResponse>& response, const TransferState& state,
                     SteadyClock::time_point deadline) {
    const SteadyClock::time_point lookupDeadline = std::min(deadline, GetDeadline(HttpRequest::ConnectTimeout));
    const bool hasArrivedEarly = response.wait_until(lookupDeadline) == std::future_status::ready;
    if (hasArrivedEarly || !state.IsHostResolved) return hasArrivedEarly;
    return response.wait_until(deadline) == std::future_status::ready;
}

// Sends the request on a separate thread. Abandons that thread at the deadline, because some operations, such as a DNS
// lookup, cannot be cancelled.
HttpResponse SendWithDeadline(const HttpRequest& request, const HttpAddress& address,
                              SteadyClock::time_point deadline) {
    auto state = std::make_shared<TransferState>();
    std::packaged_task<HttpResponse()> transfer([request, address, state] {
        PreventExitWhenServerDisconnects();
        return TransferOnThisThread(request, address, *state);
    });
    std::future<HttpResponse> response = transfer.get_future();
    std::thread transferThread(std::move(transfer));

    const bool hasResponse = WaitForResponse(response, *state, deadline);
    if (!hasResponse) {
        state->IsCancelled = true;
        transferThread.detach();
        return {.Error = HttpError::TimedOut};
    }
    // Wait until the thread has ended. Otherwise, it could hold a lock at the moment when a test script forks the game.
    transferThread.join();
    return response.get();
}
}  // namespace

std::string HttpResponse::GetErrorText() const {
    if (Error != HttpError::None) return GetEnumName(Error);
    return IsFailed() ? "HTTP " + std::to_string(Status) : "";
}

// The worker thread waits for the response, and SendWithDeadline() starts another thread for each transfer. `Age` is
// the time between the end of the request and this function's continuation on the main thread.
Task<HttpResponse> SendHttpRequest(HttpRequest request) {
    auto [response, receivedAt] = co_await RunOnWorkerThread([request = std::move(request)] {
        return std::pair{SendHttpRequestAndWait(request), Clock::GetRealDeviceUptime()};
    });
    response.Age = Clock::GetRealDeviceUptime() - receivedAt;
    co_return response;
}

HttpResponse SendHttpRequestAndWait(HttpRequest request) {
    const bool hasTimeout = request.TimeOut > 0;
    const auto deadline = hasTimeout ? GetDeadline(request.TimeOut) : SteadyClock::time_point::max();
    HttpAddress address(request.Url);
    int redirectCount = 0;
    while (address.IsAllowed() && redirectCount <= MaxRedirects) {
        HttpResponse response = SendWithDeadline(request, address, deadline);
        const std::string redirectUrl = address.GetRedirectUrl(request, response);
        if (redirectUrl.empty()) return response;

        const HttpAddress redirectAddress(redirectUrl);
        const bool leadsToOtherHost = redirectAddress.Origin != address.Origin;
        if (leadsToOtherHost) request.Headers.clear();  // they can contain keys, which are only for the first host
        address = redirectAddress;
        redirectCount++;
    }
    return {.Error = HttpError::BadAddress};  // also for an address that redirects too often
}
