#pragma once
#include <map>
#include <string>

#include "engine/base/Fields.h"
#include "engine/device/Task.h"

// Why a request received no valid response.
ENUM(HttpError, None, BadAddress, NoConnection, NotTrusted, TimedOut, TooLarge, Broken)

struct HttpRequest {
    // Time limits in seconds for connecting, and for waiting for the next data.
    static constexpr double ConnectTimeout = 10, IdleTimeout = 30;

    std::string Url;  // https, or http for this machine only
    std::string Method = "GET";
    std::map<std::string, std::string> Headers;
    std::string Body;
    double TimeOut = 0;         // seconds for the whole request; 0 = only ConnectTimeout and IdleTimeout apply
    size_t MaxSize = 16 << 20;  // maximum length of the response body in bytes
};

struct HttpResponse {
    int Status = 0;  // HTTP status code; 0 without a response
    std::string Body;
    std::map<std::string, std::string> Headers;  // names in lower case
    HttpError Error = HttpError::None;
    double Age = 0;  // seconds that the response waited for the main thread, such as while the game was suspended

    bool IsFailed() const { return Error != HttpError::None || Status >= 400; }
    // Returns the failure, such as "NoConnection" or "HTTP 404", or an empty string after success.
    std::string GetErrorText() const;
};

// Sends a request and returns the response on the main thread. Always checks the server's certificate. GET requests
// follow redirects. A redirect to another host does not receive the headers of the request, because they can contain
// keys.
Task<HttpResponse> SendHttpRequest(HttpRequest request);
// Sends a request and blocks the calling thread until the response arrives.
HttpResponse SendHttpRequestAndWait(HttpRequest request);
