#include "engine/device/Network.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {
bool HasRoute(int family, const auto& address) {
    int socket = ::socket(family, SOCK_DGRAM, 0);
    bool hasRoute = connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
    close(socket);
    return hasRoute;
}
}  // namespace

// Checks the routes to two addresses that are reserved for documentation, so they are outside of any local network.
bool Network::IsReachable() {
    sockaddr_in ipv4{.sin_family = AF_INET, .sin_port = htons(443)};
    sockaddr_in6 ipv6{.sin6_family = AF_INET6, .sin6_port = htons(443)};
    inet_pton(AF_INET, "192.0.2.1", &ipv4.sin_addr);
    inet_pton(AF_INET6, "2001:db8::1", &ipv6.sin6_addr);
    return HasRoute(AF_INET, ipv4) || HasRoute(AF_INET6, ipv6);
}
