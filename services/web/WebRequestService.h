#pragma once
#include "engine/base/Fields.h"
#include "framework/Architecture.h"

ENUM(WebRequestMethod, Get, Post, Put, Delete, Head)

struct WebRequest {
    std::string Name;  // for the log
    WebRequestMethod Method = WebRequestMethod::Get;
    std::string Url;
    int Timeout = 0;                        // seconds; 0: as long as something moves
    std::string ApiKey, Token, ServerMark;  // each is sent unless it is empty
    Value Payload;                          // the members of the body; a GET has none
    bool HasSecretId = false;               // its Id and Name are a device's id or a gift code, and stay out of the log

    // Compact JSON without the members that are null, 0 or false.
    std::string Body() const;
};

// How a request went. Each kind of answer adds its FIELDS, which are filled only where the status is 200.
struct WebResponse {
    int ResponseCode = 0;  // the status; 0 if no answer came
    std::string Error;
    std::string RawText;
    std::map<std::string, std::string> Headers = {};  // their names in small letters
    double Age = 0;                                   // seconds since it came

    // No answer came, or a status of 400 or more.
    bool IsFailed() const { return !Error.empty(); }
    bool IsSucceeded() const { return !IsFailed(); }
    bool IsParsed() const { return ResponseCode == 200; }
};

// Whether this device trusts the certificate of the game's server, by its last answer.
bool IsServerTrusted();

// The one way to the game's server. It never tries twice and keeps nothing between calls.
class IWebRequestService : public IService {
public:
    // Ends on a later step, always with a response: what went wrong stands in it.
    virtual Task<WebResponse> Send(WebRequest request) = 0;
};
