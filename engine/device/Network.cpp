#include "engine/device/Network.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

bool Network::IsReachable() {
    sockaddr_in far{.sin_family = AF_INET, .sin_port = htons(443)};
    inet_pton(AF_INET, "192.0.2.1", &far.sin_addr);  // belongs to nobody, but lies beyond the own network
    int socket = ::socket(AF_INET, SOCK_DGRAM, 0);
    bool hasRoute = connect(socket, reinterpret_cast<sockaddr*>(&far), sizeof far) == 0;
    close(socket);
    return hasRoute;
}
