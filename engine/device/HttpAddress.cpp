/*
 * Splits a URL into origin and path, decides whether the origin may be contacted, and finds the
 * target of a redirect. The constructor accepts any text, so IsAllowed() must be asked before a
 * request is sent, also after each redirect.
 */
#include "engine/device/HttpAddress.h"

#include "engine/device/Http.h"

HttpAddress::HttpAddress(const std::string& url) {
    const size_t schemeEnd = url.find("://");
    const size_t pathStart = schemeEnd == url.npos ? url.npos : url.find_first_of("/?#", schemeEnd + 3);
    Origin = url.substr(0, pathStart);
    if (pathStart != url.npos) Path = url.substr(pathStart, url.find('#') - pathStart);
    if (!Path.starts_with('/')) Path = "/" + Path;
}

// Only this machine may use connections without encryption. Names and passwords are not allowed, because an address
// such as "http://localhost:x@example.com" would lead to another host.
bool HttpAddress::IsAllowed() const {
    if (Origin.find('@') != Origin.npos) return false;
    if (Origin.starts_with("https://")) return true;
    const std::string withoutPort = Origin.substr(0, Origin.find(':', Origin.find("://") + 3));
    return withoutPort == "http://localhost" || withoutPort == "http://127.0.0.1";
}

std::string HttpAddress::GetRedirectUrl(const HttpRequest& request, const HttpResponse& response) const {
    const bool isRedirect = response.Status == 301 || response.Status == 302 || response.Status == 303 ||
                            response.Status == 307 || response.Status == 308;
    const auto location = response.Headers.find("location");
    if (!isRedirect || request.Method != "GET" || location == response.Headers.end()) return "";
    const bool isPathOnSameHost = location->second.starts_with('/');
    return isPathOnSameHost ? Origin + location->second : location->second;
}
