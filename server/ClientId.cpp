// Identifies the clients of the server by their address.
#include <netinet/in.h>

#include "server/Connections.h"

// An ID consists of the bytes of the address. It is only compared with other IDs.
std::string Connections::GetClientId(const sockaddr* address) {
    constexpr size_t householdNetworkSize = 56 / 8;  // bytes; Internet providers give each household a /56 network
    constexpr size_t ipv4Size = sizeof(in_addr);
    if (address->sa_family == AF_INET) {
        const in_addr& ipv4Address = reinterpret_cast<const sockaddr_in*>(address)->sin_addr;
        return {reinterpret_cast<const char*>(&ipv4Address), ipv4Size};
    }
    const in6_addr& ipv6Address = reinterpret_cast<const sockaddr_in6*>(address)->sin6_addr;
    const std::string ipv6Bytes(reinterpret_cast<const char*>(&ipv6Address), sizeof ipv6Address);
    const bool containsIpv4Address = IN6_IS_ADDR_V4MAPPED(&ipv6Address);
    return containsIpv4Address ? ipv6Bytes.substr(ipv6Bytes.size() - ipv4Size)
                               : ipv6Bytes.substr(0, householdNetworkSize);
}
