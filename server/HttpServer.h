#pragma once
#include <functional>
#include <memory>
#include <string>

#include "server/ServerSettings.h"

struct MHD_Daemon;
class RequestContext;

// A request as it came in, and what goes back.
struct HttpServerRequest {
    std::string Method, Path;
    std::string ApiKey, Authorization;  // headers
    std::string KnownMark;              // the one that the caller knows this server by; empty if he names none
    std::string Sender;                 // whoever has the address that it came from
    std::string Body;
};
struct HttpServerResponse {
    int Status;
    std::string Body;
    std::string Mark;  // of the database that has answered; none where the call was refused
};

// Who answers what a Listener hears. Several threads ask at once, and a Refusal that is thrown becomes the answer.
class IRequestHandler {
public:
    virtual ~IRequestHandler() = default;
    // Asked when a request's head is there: how many bytes its body may have.
    virtual size_t GetMaxBodySize(const HttpServerRequest& header) = 0;
    // Asked when all of it is there.
    virtual HttpServerResponse HandleRequest(const HttpServerRequest& request) = 0;
    // Tells when all that it has answered so far is stored for good, or cannot be.
    virtual void CallWhenStored(std::function<void(bool isStored)> callback) { callback(true); }
};

// Speaks HTTP or HTTPS from its making to its end. A few threads wait for all callers at once, so that nobody waits for
// one who is slow.
class HttpServer {
public:
    // Throws if the port cannot be had or the certificate cannot be read.
    HttpServer(const ServerSettings& settings, IRequestHandler& handler);
    // Whoever is on the line with a request still gets his answer, if he takes no longer than a few seconds.
    ~HttpServer();

    int Port() const;
    // Shows newcomers the certificate that lies there by now. Throws once if it cannot be used; the last one stays.
    void ReloadCertificate();

private:
    const ServerSettings& settings;
    std::unique_ptr<RequestContext> traffic;
    std::string identity;  // the certificate and its key, as they were read last
    MHD_Daemon* daemon;
    MHD_Daemon* former = nullptr;  // with the certificate before; it serves those who were on the line then
};
