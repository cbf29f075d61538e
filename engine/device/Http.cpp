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
using Steady = std::chrono::steady_clock;
using Span = std::chrono::duration<double>;

constexpr int MaxRedirects = 5;

// A URL, split into "https://host:port" and "/path?query".
struct Address {
    std::string Host, Path;

    explicit Address(const std::string& url) {
        size_t host = url.find("://");
        size_t path = host == url.npos ? url.npos : url.find_first_of("/?#", host + 3);
        Host = url.substr(0, path);
        if (path != url.npos) Path = url.substr(path, url.find('#') - path);
        if (!Path.starts_with('/')) Path = "/" + Path;
    }
    bool IsAllowed() const {
        if (Host.starts_with("https://")) return Host.find('@') == Host.npos;
        std::string withoutPort = Host.substr(0, Host.find(':', Host.find("://") + 3));
        return withoutPort == "http://localhost" || withoutPort == "http://127.0.0.1";
    }
};

HttpError FaultOf(httplib::Error error) {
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
struct TalkState {
    std::atomic<bool> HasLine = false;  // the host name was resolved
    std::atomic<bool> IsLate = false;   // the caller has given up: cancel the transfer
};

HttpResponse Talk(const HttpRequest& request, const Address& to, TalkState& state) {
    httplib::Client client(to.Host);
    if (!client.is_valid()) return {.Error = HttpError::BadAddress};
    constexpr Span connectLimit(HttpRequest::ConnectLimit), stallLimit(HttpRequest::StallLimit);
    client.set_connection_timeout(connectLimit);
    client.set_tcp_nodelay(true);
    client.set_read_timeout(stallLimit);
    client.set_write_timeout(stallLimit);
    client.set_socket_options([&state](socket_t line) {
        state.HasLine = true;
        if (state.IsLate) shutdown(line, SHUT_RDWR);
    });

    httplib::Request sent;
    sent.method = request.Method;
    sent.path = to.Path;
    sent.headers = {request.Headers.begin(), request.Headers.end()};
    sent.body = request.Body;
    HttpResponse answer;
    sent.content_receiver = [&](const char* data, size_t size, uint64_t, uint64_t) {
        if (answer.Body.size() + size > request.MaxSize) answer.Error = HttpError::TooLarge;
        else answer.Body.append(data, size);
        return answer.Error == HttpError::None && !state.IsLate;
    };

    httplib::Response received;
    auto error = httplib::Error::Success;
    Steady::time_point asked = Steady::now();
    bool answered = client.send(sent, received, error);
    if (answer.Error == HttpError::None && !answered) {
        // The library reports a read timeout as a general read error.
        bool ranOut = Steady::now() - asked > stallLimit * .95;
        answer.Error = ranOut ? HttpError::TimedOut : FaultOf(error);
    }
    if (answer.Error != HttpError::None) return {.Error = answer.Error};
    answer.Status = received.status;
    for (auto& [written, value] : received.headers) {
        std::string name = written;
        for (char& letter : name) letter = char(std::tolower((unsigned char)letter));
        answer.Headers[name] = value;
    }
    return answer;
}

// Blocks SIGPIPE in this thread. OpenSSL triggers it when it closes a connection that the server has already closed,
// and it would end the program.
void HearNoSignalOfCutLines() {
    sigset_t cut;
    sigemptyset(&cut);
    sigaddset(&cut, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &cut, nullptr);
}

// Sends the request on a separate thread. Abandons that thread at the deadline, because some operations, such as a DNS
// lookup, cannot be cancelled.
HttpResponse Ask(const HttpRequest& request, const Address& to, Steady::time_point end) {
    auto state = std::make_shared<TalkState>();
    std::packaged_task<HttpResponse()> talk([request, to, state] {
        HearNoSignalOfCutLines();
        return Talk(request, to, *state);
    });
    std::future<HttpResponse> answer = talk.get_future();
    std::thread talker(std::move(talk));
    auto comesUntil = [&](Steady::time_point limit) { return answer.wait_until(limit) == std::future_status::ready; };
    auto lineDue = Steady::now() + std::chrono::duration_cast<Steady::duration>(Span(HttpRequest::ConnectLimit));
    if (comesUntil(std::min(end, lineDue)) || (state->HasLine && comesUntil(end))) {
        talker.join();  // play scripts fork the game, and an ending thread could hold locks at that moment
        return answer.get();
    }
    state->IsLate = true;
    talker.detach();
    return {.Error = HttpError::TimedOut};
}

// Returns the URL of a redirect, or an empty text if the response is not a redirect to follow.
std::string Redirect(const HttpRequest& request, const HttpResponse& answer, const Address& from) {
    bool moved = answer.Status == 301 || answer.Status == 302 || answer.Status == 303 || answer.Status == 307 ||
                 answer.Status == 308;
    auto location = answer.Headers.find("location");
    if (!moved || request.Method != "GET" || location == answer.Headers.end()) return "";
    return location->second.starts_with('/') ? from.Host + location->second : location->second;
}
}  // namespace

std::string HttpResponse::GetErrorText() const {
    if (Error != HttpError::None) return NameOf(Error);
    return IsFailed() ? "HTTP " + std::to_string(Status) : "";
}

Task<HttpResponse> SendHttpRequest(HttpRequest request) {
    auto [answer, came] = co_await RunOnWorkerThread([request = std::move(request)] {
        return std::pair{SendHttpRequestAndWait(request), Clock::GetRealUptime()};
    });
    answer.Age = Clock::GetRealUptime() - came;
    co_return answer;
}

HttpResponse SendHttpRequestAndWait(HttpRequest request) {
    Steady::time_point end = Steady::time_point::max();  // deadline for the whole request, including redirects
    if (request.TimeOut > 0) end = Steady::now() + std::chrono::duration_cast<Steady::duration>(Span(request.TimeOut));
    Address to(request.Url);
    for (int hops = 0; to.IsAllowed() && hops <= MaxRedirects; hops++) {
        HttpResponse answer = Ask(request, to, end);
        std::string next = Redirect(request, answer, to);
        if (next.empty()) return answer;
        Address onward(next);
        if (onward.Host != to.Host) request.Headers.clear();
        to = onward;
    }
    return {.Error = HttpError::BadAddress};
}
