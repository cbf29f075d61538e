#include "engine/device/Network.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {
bool HasWay(int family, const auto& to) {
    int socket = ::socket(family, SOCK_DGRAM, 0);
    bool hasRoute = connect(socket, reinterpret_cast<const sockaddr*>(&to), sizeof to) == 0;
    close(socket);
    return hasRoute;
}
}  // namespace

// Checks the routes to two addresses that are reserved for documentation, so they are outside of any local network.
bool Network::IsReachable() {
    sockaddr_in far{.sin_family = AF_INET, .sin_port = htons(443)};
    sockaddr_in6 farther{.sin6_family = AF_INET6, .sin6_port = htons(443)};
    inet_pton(AF_INET, "192.0.2.1", &far.sin_addr);
    inet_pton(AF_INET6, "2001:db8::1", &farther.sin6_addr);
    return HasWay(AF_INET, far) || HasWay(AF_INET6, farther);
}
