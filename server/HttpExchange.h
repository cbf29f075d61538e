#pragma once
#include <atomic>
#include <optional>

#include "server/Connections.h"
#include "server/FairQueue.h"
#include "server/HttpServer.h"

// Everything that all requests of a server share.
class RequestContext {
public:
    static constexpr unsigned Threads =
        4;  // number of threads that receive requests, and also of threads that process them

    RequestContext(IRequestHandler& handler, size_t maxConnections, const ServerSettings& settings)
        : Handler(handler), OpenConnections(maxConnections, settings), Now(settings.Now), PendingCalls(Threads) {}

    IRequestHandler& Handler;
    Connections OpenConnections;
    const std::function<DateTime()> Now;
    std::atomic<int> Exchanges = 0;
    FairQueue PendingCalls;  // fully received requests
};

// One request, from its header to the end of its response.
class HttpExchange {
public:
    HttpExchange(RequestContext& context, Connections::Connection* connection, HttpServerRequest header);
    ~HttpExchange();

    // Whether the request has no valid game key. Such requests are answered before their body arrives.
    bool IsUnauthorized() const;
    // Appends a part of the body. Reads and discards the body of a rejected request, because the game reads the
    // response only after it has sent everything.
    void ReceiveBody(std::string_view chunk);
    // Whether the response is ready or needs no processing.
    bool HasResponse() const { return rejectedStatus != 0 || response; }
    // Processes the request if necessary. Call this only when the body is complete.
    const HttpServerResponse& GetResponse();
    // Replaces the response by an error, because the changes could not be stored.
    void MarkAsFailed();

private:
    HttpServerResponse HandleRequest();
    void Reject(int status);

    RequestContext& context;
    Connections::Connection* connection;
    HttpServerRequest request;
    size_t maxBodySize = 0;
    int rejectedStatus = 0;  // 0 = not rejected
    std::optional<HttpServerResponse> response;
};
