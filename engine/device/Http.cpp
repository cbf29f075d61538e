// Sends HTTP requests. The library can block for a long time, for example while it looks up a host. So each request
// runs on its own thread, which is abandoned after a timeout.
#include "engine/device/Http.h"

#include <httplib.h>
#include <sys/socket.h>

#include <algorithm>
#include <atomic>
#include <csignal>
#include <future>
#include <thread>

#include "engine/base/Time.h"

namespace {
using SteadyClock = std::chrono::steady_clock;
using Duration = std::chrono::duration<double>;

constexpr int MaxRedirects = 5;

// A URL, split into "https://host:port" and "/path?query".
struct Address {
    std::string Origin, Path;

    explicit Address(const std::string& url) {
        const size_t schemeEnd = url.find("://");
        const size_t pathStart = schemeEnd == url.npos ? url.npos : url.find_first_of("/?#", schemeEnd + 3);
        Origin = url.substr(0, pathStart);
        if (pathStart != url.npos) Path = url.substr(pathStart, url.find('#') - pathStart);
        if (!Path.starts_with('/')) Path = "/" + Path;
    }
    // Only this machine may use connections without encryption. Names and passwords are not allowed, because an address
    // such as "http://localhost:x@example.com" would lead to another host.
    bool IsAllowed() const {
        if (Origin.find('@') != Origin.npos) return false;
        if (Origin.starts_with("https://")) return true;
        std::string withoutPort = Origin.substr(0, Origin.find(':', Origin.find("://") + 3));
        return withoutPort == "http://localhost" || withoutPort == "http://127.0.0.1";
    }
};

HttpError ConvertError(httplib::Error error) {
    switch (error) {
        case httplib::Error::Connection:
            return HttpError::NoConnection;
        case httplib::Error::ConnectionTimeout:
            return HttpError::TimedOut;
        case httplib::Error::SSLConnection:
        case httplib::Error::SSLLoadingCerts:
        case httplib::Error::SSLServerVerification:
            return HttpError::NotTrusted;
        default:
            return HttpError::Broken;
    }
}

// State shared by the worker thread and the thread that waits for it.
struct TransferState {
    std::atomic<bool> IsHostResolved = false;
    std::atomic<bool> IsCancelled = false;  // set when the caller stops waiting; cancels the transfer
};

void ConfigureConnection(httplib::Client& client, TransferState& state) {
    client.set_connection_timeout(Duration(HttpRequest::ConnectTimeout));
    client.set_read_timeout(Duration(HttpRequest::IdleTimeout));
    client.set_write_timeout(Duration(HttpRequest::IdleTimeout));
    client.set_tcp_nodelay(true);
    // The library creates a socket after the DNS lookup and calls this function before it connects the socket.
    const auto onSocketCreatedAfterLookup = [&state](socket_t newSocket) {
        state.IsHostResolved = true;
        if (state.IsCancelled) shutdown(newSocket, SHUT_RDWR);
    };
    client.set_socket_options(onSocketCreatedAfterLookup);
}

httplib::Request MakeLibraryRequest(const HttpRequest& request, const Address& address) {
    httplib::Request libraryRequest;
    libraryRequest.method = request.Method;
    libraryRequest.path = address.Path;
    libraryRequest.headers = {request.Headers.begin(), request.Headers.end()};
    libraryRequest.body = request.Body;
    return libraryRequest;
}

std::string ToLowerCase(std::string text) {
    for (char& letter : text) letter = char(std::tolower((unsigned char)letter));
    return text;
}

// Whether a failed transfer has reached the read timeout. The library reports this timeout as a general read error, so
// only the time since `startTime` shows it.
bool HasReadTimedOut(SteadyClock::time_point startTime) {
    constexpr double timerTolerance = .95;
    const Duration transferDuration = SteadyClock::now() - startTime;
    return transferDuration > Duration(HttpRequest::IdleTimeout) * timerTolerance;
}

// Sends the request on this thread and waits for the response.
HttpResponse Transfer(const HttpRequest& request, const Address& address, TransferState& state) {
    httplib::Client client(address.Origin);
    if (!client.is_valid()) return {.Error = HttpError::BadAddress};
    ConfigureConnection(client, state);

    HttpResponse response;
    bool isTooLarge = false;
    httplib::Request libraryRequest = MakeLibraryRequest(request, address);
    libraryRequest.content_receiver = [&](const char* data, size_t size, uint64_t, uint64_t) {
        isTooLarge = response.Body.size() + size > request.MaxSize;
        if (!isTooLarge) response.Body.append(data, size);
        return !isTooLarge && !state.IsCancelled;
    };

    const SteadyClock::time_point startTime = SteadyClock::now();
    const httplib::Result result = client.send(libraryRequest);
    if (isTooLarge) return {.Error = HttpError::TooLarge};
    if (!result && HasReadTimedOut(startTime)) return {.Error = HttpError::TimedOut};
    if (!result) return {.Error = ConvertError(result.error())};
    response.Status = result->status;
    for (auto& [name, value] : result->headers) response.Headers[ToLowerCase(name)] = value;
    return response;
}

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

// Waits until the response has arrived or the deadline has passed. The DNS lookup has its own, shorter time limit.
// Returns false if there is no response.
bool WaitForResponse(const std::future<HttpResponse>& response, const TransferState& state,
                     SteadyClock::time_point deadline) {
    const SteadyClock::time_point lookupDeadline = std::min(deadline, GetDeadline(HttpRequest::ConnectTimeout));
    response.wait_until(lookupDeadline);
    if (state.IsHostResolved) response.wait_until(deadline);
    return response.wait_for(Duration::zero()) == std::future_status::ready;
}

// Sends the request on a separate thread. Abandons that thread at the deadline, because some operations, such as a DNS
// lookup, cannot be cancelled.
HttpResponse SendWithDeadline(const HttpRequest& request, const Address& address, SteadyClock::time_point deadline) {
    auto state = std::make_shared<TransferState>();
    std::packaged_task<HttpResponse()> transfer([request, address, state] {
        PreventExitWhenServerDisconnects();
        return Transfer(request, address, *state);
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

// Returns the URL to which the response redirects. Returns an empty string if there is no redirect, or if the request
// is not a GET request.
std::string GetRedirectUrl(const HttpRequest& request, const HttpResponse& response, const Address& from) {
    bool isRedirect = response.Status == 301 || response.Status == 302 || response.Status == 303 ||
                      response.Status == 307 || response.Status == 308;
    auto location = response.Headers.find("location");
    if (!isRedirect || request.Method != "GET" || location == response.Headers.end()) return "";
    return location->second.starts_with('/') ? from.Origin + location->second : location->second;
}
}  // namespace

std::string HttpResponse::GetErrorText() const {
    if (Error != HttpError::None) return GetEnumName(Error);
    return IsFailed() ? "HTTP " + std::to_string(Status) : "";
}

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
    Address address(request.Url);
    int redirectCount = 0;
    while (address.IsAllowed() && redirectCount <= MaxRedirects) {
        HttpResponse response = SendWithDeadline(request, address, deadline);
        const std::string redirectUrl = GetRedirectUrl(request, response, address);
        if (redirectUrl.empty()) return response;

        const Address redirectAddress(redirectUrl);
        const bool leadsToOtherHost = redirectAddress.Origin != address.Origin;
        if (leadsToOtherHost) request.Headers.clear();
        address = redirectAddress;
        redirectCount++;
    }
    return {.Error = HttpError::BadAddress};  // also for an address that redirects too often
}
