#pragma once
#include "engine/base/Fields.h"
#include "framework/Architecture.h"

ENUM(WebRequestMethod, Get, Post, Put, Delete, Head)

struct WebRequest {
    std::string Name;  // shown in the log
    WebRequestMethod Method = WebRequestMethod::Get;
    std::string Url;
    int Timeout = 0;  // seconds; 0 = no limit while data is transferred
    // Sent as headers unless they are empty. The server rejects a request with an outdated `LastDatabaseId`, because
    // the device has not noticed yet that the server's database was restored or lost.
    std::string ApiKey, Token, LastDatabaseId;
    Value Payload;              // members of the body; ignored for GET
    bool HidesIdInLog = false;  // whether `Id` and `Name` contain a device ID or a gift code, which must not be logged

    // Returns the payload as compact JSON, without members that are null, 0 or false.
    std::string Body() const;
};

// The result of a request. Derived types add FIELDS, which are only filled if the status is 200.
struct WebResponse {
    int ResponseCode = 0;  // HTTP status; 0 = no response
    std::string Error;
    std::string RawText;
    std::map<std::string, std::string> Headers = {};  // with names in lower case
    double Age = 0;                                   // seconds since the response arrived

    // Whether the server did not respond, or returned a status of 400 or higher.
    bool IsFailed() const { return !Error.empty(); }
    bool IsSucceeded() const { return !IsFailed(); }
    bool IsStatusOk() const { return ResponseCode == 200; }
};

// Whether this device trusts the server's certificate, according to the last response.
bool IsServerCertificateTrusted();

// Sends requests to the game's server. Does not retry, and stores nothing between calls.
class IWebRequestService : public IService {
public:
    // Sends a request. Never throws; errors are stored in the response. Always finishes in a later frame.
    virtual Task<WebResponse> Send(WebRequest request) = 0;
};
