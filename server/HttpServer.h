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
    std::string KnownMark;              // ID of the database that the caller knows; empty if there is none
    std::string Sender;                 // ID of the caller's network address
    std::string Body;
};
struct HttpServerResponse {
    int Status;
    std::string Body;
    std::string Mark;  // ID of the database; empty if the request was rejected
};

// Processes the requests of an HttpServer. Called from several threads. An ApiError becomes the response.
class IRequestHandler {
public:
    virtual ~IRequestHandler() = default;
    // Called after the header. Returns the maximum size of the body in bytes.
    virtual size_t GetMaxBodySize(const HttpServerRequest& header) = 0;
    // Called when the request is complete.
    virtual HttpServerResponse HandleRequest(const HttpServerRequest& request) = 0;
    // Calls back when all changes so far are on the disk, or cannot be stored.
    virtual void CallWhenStored(std::function<void(bool isStored)> callback) { callback(true); }
};

// An HTTP or HTTPS server that runs from its construction to its destruction. A few threads serve all clients, so that
// slow clients do not block others.
class HttpServer {
public:
    // Throws if the port is not available or the certificate cannot be read.
    HttpServer(const ServerSettings& settings, IRequestHandler& handler);
    // Waits up to a few seconds for open requests.
    ~HttpServer();

    int Port() const;
    // Loads a renewed certificate for new connections. Throws once if the certificate is invalid, and keeps the old
    // one.
    void ReloadCertificate();

private:
    const ServerSettings& settings;
    std::unique_ptr<RequestContext> context;
    std::string certificateAndKey;  // the certificate and its key, as last read
    MHD_Daemon* daemon;
    MHD_Daemon* previous =
        nullptr;  // uses the previous certificate, and serves the connections that were open when it changed
};
