/*
 * Carries one request from its header to its response. The constructor lets the handler judge the
 * header and gets the size limit for the body, ReceiveBody() collects the chunks within this
 * limit, and CreateResponse() runs the handler. A rejection is kept as a status, which makes the
 * later steps skip their work and becomes the response.
 */
#include "server/HttpExchange.h"

#include "server/ApiCall.h"

HttpExchange::HttpExchange(RequestContext& context, Connections::Connection* connection, HttpServerRequest header)
    : context(context), connection(connection), request(std::move(header)) {
    context.Exchanges++;
    try {
        maxBodySize = context.Handler.AuthorizeAndGetMaxBodySize(request);
    } catch (const ApiError& error) {
        RejectRequest(error.Status);
    }
}

// HttpServer waits for this count to reach 0 before it stops, but only for a limited time.
HttpExchange::~HttpExchange() { context.Exchanges--; }

bool HttpExchange::IsUnauthorized() const { return rejectedStatus == HttpStatus::Unauthorized; }

void HttpExchange::ReceiveBody(std::string_view chunk) {
    if (IsRejected()) return;
    std::string& body = request.Body;
    const size_t newSize = body.size() + chunk.size();
    if (newSize > maxBodySize) {
        RejectRequest(HttpStatus::TooLarge);
        return;
    }
    // Doubles the space, so that many small chunks cause few copies, but requests no more than the
    // limit: with a limit of 1000, a body of 600 bytes reserves 1000, not 1200. Only the growth is
    // reported, because the connection's memory is a running sum.
    if (newSize > body.capacity()) {
        const size_t previousCapacity = body.capacity();
        body.reserve(std::min(2 * newSize, maxBodySize));
        context.OpenConnections.ReserveRequestMemory(connection, body.capacity() - previousCapacity);
    }
    body += chunk;
}

void HttpExchange::CreateResponse() {
    Connections& connections = context.OpenConnections;
    connections.MarkRequestReceived(connection);
    if (!IsRejected()) RejectIfOverloaded();
    response = IsRejected() ? HttpServerResponse{.Status = rejectedStatus} : ProcessRequest();
    const bool isStillConnected = connections.StartSendingResponse(connection, response->Body.size());
    // Only the body is dropped. The response must remain, because HasResponse() shows that the
    // request has been processed.
    if (!isStillConnected) response->Body = {};
}

void HttpExchange::RejectIfOverloaded() {
    const bool hasMemoryForResponse = context.OpenConnections.CanSendResponse(connection);
    if (!hasMemoryForResponse) RejectRequest(HttpStatus::TooOften);
}

void HttpExchange::ReplaceResponseWithError() { response = {HttpStatus::ServerError}; }

HttpServerResponse HttpExchange::ProcessRequest() {
    const HttpServerRequest receivedRequest = std::move(request);  // releases its memory before the response is sent
    try {
        return context.Handler.HandleRequest(receivedRequest);
    } catch (const ApiError& error) {
        return {.Status = error.Status};
    }
}

void HttpExchange::RejectRequest(int httpStatus) {
    rejectedStatus = httpStatus;
    request.Body = {};
}
