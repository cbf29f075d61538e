#include "server/HttpExchange.h"

#include "server/ApiCall.h"

HttpExchange::HttpExchange(RequestContext& context, Connections::Connection* connection, HttpServerRequest header)
    : context(context), connection(connection), request(std::move(header)) {
    context.Exchanges++;
    try {
        maxBodySize = context.Handler.GetMaxBodySize(request);
    } catch (const ApiError& error) {
        RejectRequest(error.Status);
    }
}

HttpExchange::~HttpExchange() { context.Exchanges--; }

bool HttpExchange::IsUnauthorized() const { return rejectedStatus == HttpStatus::Unauthorized; }

void HttpExchange::ReceiveBody(std::string_view chunk) {
    if (rejectedStatus != 0) return;
    std::string& body = request.Body;
    size_t size = body.size() + chunk.size();
    if (size > maxBodySize) return RejectRequest(HttpStatus::TooLarge);
    if (size > body.capacity()) {
        size_t before = body.capacity();
        body.reserve(std::min(2 * size, maxBodySize));
        context.OpenConnections.ReserveMemory(connection, body.capacity() - before);
    }
    body += chunk;
}

const HttpServerResponse& HttpExchange::GetResponse() {
    if (response) return *response;
    context.OpenConnections.MarkRequestReceived(connection);
    if (rejectedStatus == 0 && !context.OpenConnections.CanSendResponse(connection))
        RejectRequest(HttpStatus::TooOften);
    response = HandleRequest();
    if (!context.OpenConnections.ReserveResponseMemory(connection, response->Body.size())) response->Body = {};
    return *response;
}

void HttpExchange::ReplaceResponseWithError() { response = {HttpStatus::ServerError}; }

HttpServerResponse HttpExchange::HandleRequest() {
    if (rejectedStatus != 0) return {rejectedStatus};
    HttpServerRequest received = std::move(request);  // releases the request's memory before the response is sent
    try {
        return context.Handler.HandleRequest(received);
    } catch (const ApiError& error) {
        return {error.Status};
    }
}

void HttpExchange::RejectRequest(int httpStatus) {
    rejectedStatus = httpStatus;
    request.Body = {};
}
