#include "engine/device/Http.h"

#include <httplib.h>

#include "engine/device/LineWatch.h"
#include "engine/device/PublicHost.h"

namespace {
constexpr int MaxRedirects = 5;
constexpr size_t LargestHead = 128 << 10;  // of an answer, with the certificates before it

// "https://host:port" and "/path?query".
struct Address {
    std::string Host, Path;

    explicit Address(const std::string& url) {
        size_t host = url.find("://");
        size_t path = host == url.npos ? url.npos : url.find_first_of("/?#", host + 3);
        Host = url.substr(0, path);
        if (path != url.npos) Path = url.substr(path, url.find('#') - path);
        if (!Path.starts_with('/')) Path = "/" + Path;
    }
    // "host", without scheme and port.
    std::string Name() const {
        size_t begin = Host.find("://") + 3;
        return Host.substr(begin, Host.find(':', begin) - begin);
    }
    bool IsAllowed() const {
        if (Host.starts_with("https://")) return Host.find('@') == Host.npos;
        return Host.starts_with("http://") && (Name() == "localhost" || Name() == "127.0.0.1");
    }
};

class Exchange {
public:
    explicit Exchange(const HttpRequest& request) : request(request) {}

    HttpAnswer Run(const Address& to) {
        httplib::Client client(to.Host);
        if (!client.is_valid()) return {.Fault = HttpFault::BadAddress};
        if (request.OnlyPublic) {
            std::string host = to.Host.starts_with("https://") ? FindPublicHost(to.Name()) : "";
            if (host.empty()) return {.Fault = HttpFault::BadAddress};
            client.set_hostname_addr_map({{to.Name(), host}});  // it may lead elsewhere when it is asked again
        }
        std::chrono::duration<double> patience(std::max(Left(), 0.));
        client.set_connection_timeout(std::min(patience, std::chrono::duration<double>(request.ConnectLimit)));
        client.set_tcp_nodelay(true);
        client.set_read_timeout(patience);
        client.set_write_timeout(patience);
        LineWatch watch(LargestHead + request.MaxSize + request.MaxSize / 16, End());
        client.set_socket_options([&watch](socket_t socket) { watch.Begin(socket); });

        httplib::Request sent;
        sent.method = request.Method;
        sent.path = to.Path;
        sent.headers = {request.Headers.begin(), request.Headers.end()};
        sent.body = request.Body;
        HttpAnswer answer;
        sent.content_receiver = [&](const char* data, size_t size, uint64_t, uint64_t) {
            if (answer.Body.size() + size > request.MaxSize) answer.Fault = HttpFault::TooLarge;
            else answer.Body.append(data, size);
            return answer.Fault == HttpFault::None;
        };

        httplib::Response received;
        auto error = httplib::Error::Success;
        Steady::time_point asked = Steady::now();
        bool answered = client.send(sent, received, error);
        if (answer.Fault == HttpFault::None && !answered) {
            // The library tells of a silence as of any other broken answer.
            bool ranOut = std::chrono::duration<double>(Steady::now() - asked) > patience * .95;
            answer.Fault = ranOut ? HttpFault::TimedOut : FaultOf(error);
            if (watch.Fault() != HttpFault::None) answer.Fault = watch.Fault();
        }
        if (answer.Fault != HttpFault::None) return {.Fault = answer.Fault};
        answer.Status = received.status;
        location = received.get_header_value("Location");
        for (auto& [sent, value] : received.headers) {
            std::string name = sent;
            for (char& letter : name) letter = char(std::tolower((unsigned char)letter));
            answer.Headers[name] = value;
        }
        return answer;
    }

    // Where the last answer sends us on to, if anywhere.
    std::string Redirect(const HttpAnswer& answer, const Address& from) const {
        bool moved = answer.Status == 301 || answer.Status == 302 || answer.Status == 303 || answer.Status == 307 ||
                     answer.Status == 308;
        if (!moved || request.Method != "GET" || location.empty()) return "";
        return location.starts_with('/') ? from.Host + location : location;
    }

private:
    using Steady = LineWatch::Steady;

    // Of all of it, redirects included.
    Steady::time_point End() const {
        if (request.TimeOut <= 0) return Steady::time_point::max();
        return begin + std::chrono::duration_cast<Steady::duration>(std::chrono::duration<double>(request.TimeOut));
    }
    double Left() const {
        return std::min(request.StallLimit, std::chrono::duration<double>(End() - Steady::now()).count());
    }

    static HttpFault FaultOf(httplib::Error error) {
        switch (error) {
            case httplib::Error::Connection:
                return HttpFault::NoConnection;
            case httplib::Error::ConnectionTimeout:
                return HttpFault::TimedOut;
            case httplib::Error::SSLConnection:
            case httplib::Error::SSLLoadingCerts:
            case httplib::Error::SSLServerVerification:
                return HttpFault::NotTrusted;
            default:
                return HttpFault::Broken;
        }
    }

    const HttpRequest& request;
    Steady::time_point begin = Steady::now();
    std::string location;
};
}  // namespace

std::string HttpAnswer::Error() const {
    if (Fault != HttpFault::None) return NameOf(Fault);
    return IsFailed() ? "HTTP " + std::to_string(Status) : "";
}

Task<HttpAnswer> Send(HttpRequest request) {
    return OnWorker([request = std::move(request)] { return Fetch(request); });
}

HttpAnswer Fetch(HttpRequest request) {
    Exchange exchange(request);
    Address to(request.Url);
    for (int hops = 0; to.IsAllowed() && hops <= MaxRedirects; hops++) {
        HttpAnswer answer = exchange.Run(to);
        std::string next = exchange.Redirect(answer, to);
        if (next.empty()) return answer;
        Address onward(next);
        if (onward.Host != to.Host) request.Headers.clear();
        to = onward;
    }
    return {.Fault = HttpFault::BadAddress};
}
