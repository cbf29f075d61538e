#pragma once
#include <atomic>
#include <optional>

#include "server/Connections.h"
#include "server/FairQueue.h"
#include "server/HttpServer.h"

// Data that all requests of a server share.
class RequestContext {
public:
    // This number of threads receives requests, and the same number of other threads processes them.
    static constexpr unsigned Threads = 4;

    RequestContext(IRequestHandler& handler, size_t maxConnections, const ServerSettings& settings)
        : Handler(handler), OpenConnections(maxConnections, settings), Now(settings.Now), PendingCalls(Threads) {}

    IRequestHandler& Handler;
    Connections OpenConnections;
    const std::function<DateTime()> Now;
    std::atomic<int> Exchanges = 0;
    FairQueue PendingCalls;  // requests that have been received completely
};

// One request, from its header to the end of its response.
class HttpExchange {
public:
    HttpExchange(RequestContext& context, Connections::Connection* connection, HttpServerRequest header);
    ~HttpExchange();

    // Whether the request was rejected and needs no processing.
    bool IsRejected() const { return rejectedStatus != 0; }
    // Whether the request has no valid API key. Such requests are rejected before their body arrives.
    bool IsUnauthorized() const;
    // Appends a part of the body. If the request was rejected, discards the data instead. The body must still be
    // received, because the game reads the response only after it has sent everything.
    void ReceiveBody(std::string_view chunk);
    // Processes the request and creates the response. Must be called once, when the body is complete or the request was
    // rejected.
    void CreateResponse();
    bool HasResponse() const { return response.has_value(); }
    const HttpServerResponse& GetResponse() const { return *response; }
    // Replaces the response by an error, because the changes of the request could not be stored.
    void ReplaceResponseWithError();

private:
    // Rejects the request if the server has too little memory for the response.
    void RejectIfOverloaded();
    HttpServerResponse ProcessRequest();
    void RejectRequest(int httpStatus);

    RequestContext& context;
    Connections::Connection* connection;
    HttpServerRequest request;
    size_t maxBodySize = 0;
    int rejectedStatus = 0;  // HTTP status of a rejected request; 0 = not rejected
    std::optional<HttpServerResponse> response;
};
