#pragma once
#include <atomic>
#include <optional>

#include "server/Connections.h"
#include "server/FairQueue.h"
#include "server/HttpServer.h"

// All requests that are under way.
class RequestContext {
public:
    static constexpr unsigned Threads = 4;  // to hear callers, and as many to answer them

    RequestContext(IRequestHandler& handler, size_t maxConnections, const ServerSettings& settings)
        : Handler(handler), OpenConnections(maxConnections, settings), Now(settings.Now), PendingCalls(Threads) {}

    IRequestHandler& Handler;
    Connections OpenConnections;
    const std::function<DateTime()> Now;
    std::atomic<int> Exchanges = 0;
    FairQueue PendingCalls;  // those that are heard to their end
};

// One request, from the end of its head to the end of its answer.
class HttpExchange {
public:
    HttpExchange(RequestContext& traffic, Connections::Connection* connection, HttpServerRequest header);
    ~HttpExchange();

    // He has not even the game's key, so that he gets his answer before he sends more.
    bool IsUnauthorized() const;
    // Keeps the next piece of the body. What is refused is not kept, but heard to its end: a game reads no answer
    // before it has sent everything.
    void ReceiveBody(std::string_view chunk);
    // Whether the answer costs no more time.
    bool HasResponse() const { return rejectedStatus != 0 || response; }
    // Once all of it is there.
    const HttpServerResponse& GetResponse();
    // What was answered has not been stored.
    void MarkAsFailed();

private:
    HttpServerResponse HandleRequest();
    void Reject(int status);

    RequestContext& traffic;
    Connections::Connection* connection;
    HttpServerRequest request;
    size_t largestBody = 0;
    int rejectedStatus = 0;  // its status; 0 for none
    std::optional<HttpServerResponse> response;
};
