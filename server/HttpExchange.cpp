#include "server/HttpExchange.h"

#include "server/ApiCall.h"

HttpExchange::HttpExchange(RequestContext& traffic, Connections::Connection* connection, HttpServerRequest header)
    : traffic(traffic), connection(connection), request(std::move(header)) {
    traffic.Exchanges++;
    try {
        largestBody = traffic.Handler.GetMaxBodySize(request);
    } catch (const ApiError& why) {
        Reject(why.Status);
    }
}

HttpExchange::~HttpExchange() { traffic.Exchanges--; }

bool HttpExchange::IsUnauthorized() const { return rejectedStatus == HttpStatus::Unauthorized; }

void HttpExchange::ReceiveBody(std::string_view chunk) {
    if (rejectedStatus != 0) return;
    std::string& body = request.Body;
    size_t size = body.size() + chunk.size();
    if (size > largestBody) return Reject(HttpStatus::TooLarge);
    if (size > body.capacity()) {
        size_t before = body.capacity();
        body.reserve(std::min(2 * size, largestBody));
        traffic.OpenConnections.ReserveMemory(connection, body.capacity() - before);
    }
    body += chunk;
}

const HttpServerResponse& HttpExchange::GetResponse() {
    if (response) return *response;
    traffic.OpenConnections.MarkRequestReceived(connection);
    if (rejectedStatus == 0 && !traffic.OpenConnections.CanSendResponse(connection)) Reject(HttpStatus::TooOften);
    response = HandleRequest();
    if (!traffic.OpenConnections.BeginResponse(connection, response->Body.size())) response->Body = {};
    return *response;
}

void HttpExchange::MarkAsFailed() { response = {HttpStatus::ServerError}; }

HttpServerResponse HttpExchange::HandleRequest() {
    if (rejectedStatus != 0) return {rejectedStatus};
    HttpServerRequest whole = std::move(request);  // it takes no memory while the answer is sent
    try {
        return traffic.Handler.HandleRequest(whole);
    } catch (const ApiError& why) {
        return {why.Status};
    }
}

void HttpExchange::Reject(int status) {
    rejectedStatus = status;
    request.Body = {};
}
