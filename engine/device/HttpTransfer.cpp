// Sends a single request with the library httplib, and converts its errors.
#include "engine/device/HttpTransfer.h"

#include <httplib.h>
#include <sys/socket.h>

namespace {
using SteadyClock = std::chrono::steady_clock;
using Duration = std::chrono::duration<double>;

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

httplib::Request MakeLibraryRequest(const HttpRequest& request, const HttpAddress& address) {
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
}  // namespace

HttpResponse TransferOnThisThread(const HttpRequest& request, const HttpAddress& address, TransferState& state) {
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
