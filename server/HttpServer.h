#pragma once
#include <functional>
#include <memory>
#include <string>

#include "server/ServerSettings.h"

struct MHD_Daemon;
class RequestContext;

// An HTTP request and its response.
struct HttpServerRequest {
    std::string Method, Path;
    std::string ApiKey, Authorization;  // headers
    std::string LastDatabaseId;         // ID of the database that the caller last used; empty if there is none
    std::string Sender;                 // ID of the caller's network address
    std::string Body;
};
struct HttpServerResponse {
    int Status;
    std::string Body;
    std::string DatabaseId;  // ID of the database; empty if the request was rejected
};

// Processes the requests of an HttpServer. The functions are called from several threads. If a function throws an
// ApiError, the server responds with the status of this error.
class IRequestHandler {
public:
    virtual ~IRequestHandler() = default;
    // Called when the header has arrived. Throws an ApiError to reject the request before its body arrives. Returns the
    // maximum size of the body in bytes.
    virtual size_t AuthorizeAndGetMaxBodySize(const HttpServerRequest& header) = 0;
    // Called when the request is complete.
    virtual HttpServerResponse HandleRequest(const HttpServerRequest& request) = 0;
    // Calls `callback` when all changes so far are on the disk, or if they cannot be stored.
    virtual void CallAfterStoreAttempt(std::function<void(bool isStored)> callback) { callback(true); }
};

// An HTTP or HTTPS server, which runs as long as this object exists. A few threads serve all clients, so that slow
// clients do not block others.
class HttpServer {
public:
    // Starts the server. Throws if the port is not available or the certificate cannot be read.
    HttpServer(const ServerSettings& settings, IRequestHandler& handler);
    // Stops the server. Waits up to a few seconds for open requests.
    ~HttpServer();

    int Port() const;
    // Loads a renewed certificate for new connections. If the new certificate is invalid, throws an exception and keeps
    // the old certificate. The next calls then do nothing until the files of the certificate change again.
    void ReloadCertificate();

private:
    // Waits until all open requests are finished, but at most a few seconds.
    void WaitForOpenRequests() const;
    void StopOldServerIfIdle();

    const ServerSettings& settings;
    std::unique_ptr<RequestContext> context;
    std::string lastTriedCertificate;  // the certificate and its key, as last read
    MHD_Daemon* daemon;
    // Serves the connections that were open when the certificate changed. Null if there are no such connections.
    MHD_Daemon* daemonWithOldCertificate = nullptr;
};
