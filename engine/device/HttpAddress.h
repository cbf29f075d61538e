#pragma once
#include <string>

struct HttpRequest;
struct HttpResponse;

// A URL, split into "https://host:port" and "/path?query".
struct HttpAddress {
    std::string Origin, Path;

    explicit HttpAddress(const std::string& url);
    // Whether the game may send requests to this address.
    bool IsAllowed() const;
    // Returns the URL to which a response from this address redirects. Returns an empty string if there is no redirect,
    // or if the request is not a GET request.
    std::string GetRedirectUrl(const HttpRequest& request, const HttpResponse& response) const;
};
