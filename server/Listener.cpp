/*
 * Turns each HTTP request into an Incoming, calls the answer function with it and sends back the
 * Outgoing it returns. The constructor sets the routes, binds the port and only then starts the
 * thread that accepts callers; the destructor stops the server and joins that thread. Requests
 * without a body are answered before routing. The others go through a route that first gathers the
 * body piece by piece.
 */
#include "server/Listener.h"

#include "server/BoundedServer.h"
#include "server/Call.h"

namespace {
using Answer = std::function<Outgoing(const Incoming&)>;
using httplib::Request, httplib::Response;

void Respond(const Answer& answer, const Request& request, std::string body, Response& response) {
    Outgoing out = answer({request.method, request.path, std::move(body), request.get_header_value("x-api-key"),
                           request.get_header_value("Authorization"), request.remote_addr});
    response.status = out.Status;
    if (!out.Body.empty()) response.set_content(out.Body, "application/json");
}

// The library's own limit holds neither for a body that comes in chunks nor for a packed one.
void ReadAndRespond(const Answer& answer, const Request& request, Response& response,
                    const httplib::ContentReader& read) {
    std::string body;
    bool fits = true;
    // A multipart form is not read at all, so `fits` stays true and the answer is BadRequest. For
    // other bodies, returning false makes the library stop reading, so `body` never grows beyond
    // LargestBody.
    bool isWhole = !request.is_multipart_form_data() && read([&](const char* data, size_t size) {
        fits = body.size() + size <= Listener::LargestBody;
        if (fits) body.append(data, size);
        return fits;
    });
    // If reading failed although everything so far did fit, a TooLarge that the library has set
    // itself is kept; otherwise the request counts as broken.
    if (isWhole) Respond(answer, request, std::move(body), response);
    else if (!fits) response.status = Status::TooLarge;
    else if (response.status != Status::TooLarge) response.status = Status::BadRequest;
}

void Route(httplib::Server& server, const Answer& answer) {
    using Outcome = httplib::Server::HandlerResponse;
    server.set_pre_routing_handler([answer](const Request& request, Response& response) {
        const_cast<Request&>(request).ranges.clear();  // answers go out whole
        bool hasBody = request.has_header("Content-Length") || request.has_header("Transfer-Encoding");
        bool takesBody = request.method == "POST" || request.method == "PUT" || request.method == "DELETE";
        // Only these requests go on to the routes below. A GET that brings a body is answered here
        // like one without, and its body is not passed on.
        if (hasBody && takesBody) return Outcome::Unhandled;
        Respond(answer, request, "", response);
        return Outcome::Handled;
    });
    auto withBody = [answer](const Request& request, Response& response, const httplib::ContentReader& read) {
        ReadAndRespond(answer, request, response, read);
    };
    // With a body, a path of more than 200 characters matches no route, so `answer` is not called
    // for it.
    constexpr const char* AnyPath = ".{1,200}";
    server.Post(AnyPath, withBody).Put(AnyPath, withBody).Delete(AnyPath, withBody);
}

// The port that it has got; below 0 for none.
int Bind(httplib::Server& server, const ServerSettings& settings) {
    // Left to itself the library shares its port with every other server that asks for it.
    auto bound = std::make_shared<socket_t>();
    // The library keeps this callback after Bind has returned, so it shares ownership of `bound`.
    // For a fixed port, reuse lets a restarted server bind while old connections still linger.
    server.set_socket_options([bound, reuse = int(settings.Port != 0)](socket_t socket) {
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &reuse, sizeof reuse);
        *bound = socket;
    });
    int port = settings.Port;
    if (port == 0) port = server.bind_to_any_port(settings.Host);
    else if (!server.bind_to_port(settings.Host, port)) port = -1;
    // A second listen on a listening socket only changes how many may wait.
    if (port > 0) listen(*bound, SOMAXCONN);  // and it lets only five callers wait
    return port;
}
}  // namespace

Listener::Listener(const ServerSettings& settings, Answer answer)
    : server(std::make_unique<BoundedServer>(settings, LargestBody)) {
    Route(*server, answer);
    server->set_tcp_nodelay(true);
    port = Bind(*server, settings);
    // The thread has not started yet, so there is nothing to join when this throws.
    if (port < 0) throw std::runtime_error("the port cannot be had on " + settings.Host);
    accepting = std::thread([this] { server->listen_after_bind(); });
}

Listener::~Listener() {
    while (!server->is_running()) std::this_thread::yield();  // it cannot be stopped before it has begun
    server->stop();
    accepting.join();
}
