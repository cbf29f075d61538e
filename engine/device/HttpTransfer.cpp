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

// Receives the body of a response in several parts.
class BodyReceiver {
public:
    BodyReceiver(size_t maxSize, const TransferState& state) : maxSize(maxSize), state(state) {}

    // Returns false to cancel the transfer.
    bool Receive(const char* data, size_t size) {
        lastActivity = SteadyClock::now();
        isTooLarge = body.size() + size > maxSize;
        if (!isTooLarge) body.append(data, size);
        return !isTooLarge && !state.IsCancelled;
    }

    bool IsTooLarge() const { return isTooLarge; }
    // Whether a failed transfer has reached the read timeout. The library reports this timeout as a general read error,
    // so only the time since the last activity shows it.
    bool HasTimedOut() const {
        constexpr double timerTolerance = .95;
        const Duration idleDuration = SteadyClock::now() - lastActivity;
        return idleDuration > Duration(HttpRequest::IdleTimeout) * timerTolerance;
    }
    std::string TakeBody() { return std::move(body); }

private:
    const size_t maxSize;  // in bytes
    const TransferState& state;
    std::string body;
    bool isTooLarge = false;
    SteadyClock::time_point lastActivity = SteadyClock::now();  // start of the transfer, or the last received part
};

void SetTimeouts(httplib::Client& client) {
    client.set_connection_timeout(Duration(HttpRequest::ConnectTimeout));
    client.set_read_timeout(Duration(HttpRequest::IdleTimeout));
    client.set_write_timeout(Duration(HttpRequest::IdleTimeout));
}

// Updates `state` at the end of the DNS lookup. The library does not report this moment. But it creates a socket right
// after the lookup, and then calls this function to set the options of the socket.
void ReportEndOfLookup(httplib::Client& client, TransferState& state) {
    client.set_socket_options([&state](socket_t newSocket) {
        state.IsHostResolved = true;
        if (state.IsCancelled) shutdown(newSocket, SHUT_RDWR);
    });
}

httplib::Request MakeLibraryRequest(const HttpRequest& request, const HttpAddress& address, BodyReceiver& receiver) {
    httplib::Request libraryRequest;
    libraryRequest.method = request.Method;
    libraryRequest.path = address.Path;
    libraryRequest.headers = {request.Headers.begin(), request.Headers.end()};
    libraryRequest.body = request.Body;
    libraryRequest.content_receiver = [&receiver](const char* data, size_t size, uint64_t, uint64_t) {
        return receiver.Receive(data, size);
    };
    return libraryRequest;
}

std::string ToLowerCase(std::string text) {
    for (char& letter : text) letter = char(std::tolower((unsigned char)letter));
    return text;
}
}  // namespace

HttpResponse TransferOnThisThread(const HttpRequest& request, const HttpAddress& address, TransferState& state) {
    httplib::Client client(address.Origin);
    if (!client.is_valid()) return {.Error = HttpError::BadAddress};
    client.set_tcp_nodelay(true);
    SetTimeouts(client);
    ReportEndOfLookup(client, state);

    BodyReceiver receiver(request.MaxSize, state);
    httplib::Request libraryRequest = MakeLibraryRequest(request, address, receiver);
    const httplib::Result result = client.send(libraryRequest);
    if (receiver.IsTooLarge()) return {.Error = HttpError::TooLarge};
    if (!result) return {.Error = receiver.HasTimedOut() ? HttpError::TimedOut : ConvertError(result.error())};

    HttpResponse response{.Status = result->status, .Body = receiver.TakeBody()};
    for (auto& [name, value] : result->headers) response.Headers[ToLowerCase(name)] = value;
    return response;
}
