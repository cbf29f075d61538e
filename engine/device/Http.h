#pragma once
#include <map>
#include <string>

#include "engine/base/Fields.h"
#include "engine/device/Task.h"

// Why no answer came.
ENUM(HttpError, None, BadAddress, NoConnection, NotTrusted, TimedOut, TooLarge, Broken)

struct HttpRequest {
    static constexpr double ConnectLimit = 10, StallLimit = 30;  // seconds without a connection, and without a byte

    std::string Url;  // https; plain http reaches this machine only
    std::string Method = "GET";
    std::map<std::string, std::string> Headers;
    std::string Body;
    double TimeOut = 0;         // seconds for all of it; 0 is as long as something moves every half minute
    size_t MaxSize = 16 << 20;  // of the answer's body
};

struct HttpResponse {
    int Status = 0;  // whatever the server says, its own codes included; 0 if it said nothing
    std::string Body;
    std::map<std::string, std::string> Headers;  // their names in small letters
    HttpError Error = HttpError::None;
    double Age = 0;  // seconds since it came: the game may have been in the background

    bool IsFailed() const { return Error != HttpError::None || Status >= 400; }
    // What went wrong, as "NoConnection" or "HTTP 404"; nothing if nothing did.
    std::string GetErrorText() const;
};

// Asks a server; the answer comes on the main thread. The server's certificate is always checked. A GET
// follows redirects, but its headers, keys among them, never reach another host.
Task<HttpResponse> SendHttpRequest(HttpRequest request);
// The same, waiting for the answer inside the call.
HttpResponse SendHttpRequestAndWait(HttpRequest request);
