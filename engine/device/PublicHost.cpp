/*
 * Looks up a host name and returns its first address that lies on the public internet, as numeric
 * text. Each address found is checked by its family: IPv4 against a list of excluded blocks, IPv6
 * against the one range that is accepted. The result is empty if the lookup fails or no address
 * passes.
 */
#include "engine/device/PublicHost.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <memory>

namespace {
struct Block {
    uint8_t Begin[4];
    int Bits;  // how many of them all its addresses share
};
constexpr Block NotPublic[] = {
    {{0}, 8},        {{10}, 8},         {{100, 64}, 10},  {{127}, 8},      {{169, 254}, 16},
    {{172, 16}, 12}, {{192, 0, 0}, 24}, {{192, 168}, 16}, {{198, 18}, 15}, {{224}, 3},
};

uint32_t NumberOf(const uint8_t (&bytes)[4]) {
    return uint32_t(bytes[0]) << 24 | uint32_t(bytes[1]) << 16 | uint32_t(bytes[2]) << 8 | bytes[3];
}

bool IsPublic(const sockaddr_in& address) {
    uint32_t number = ntohl(address.sin_addr.s_addr);
    for (const Block& block : NotPublic)
        if ((number ^ NumberOf(block.Begin)) >> (32 - block.Bits) == 0) return false;
    return true;
}

// Of the new kind only 2000::/3 is given out; in it 2002::/16 and 2001:0::/32 lead on to addresses of the old kind.
bool IsPublic(const sockaddr_in6& address) {
    const uint8_t* bytes = address.sin6_addr.s6_addr;
    bool isTunnel = bytes[0] == 0x20 && (bytes[1] == 2 || (bytes[1] == 1 && bytes[2] == 0 && bytes[3] == 0));
    return bytes[0] >> 5 == 1 && !isTunnel;
}

bool IsPublic(const sockaddr& address) {
    if (address.sa_family == AF_INET) return IsPublic(reinterpret_cast<const sockaddr_in&>(address));
    return address.sa_family == AF_INET6 && IsPublic(reinterpret_cast<const sockaddr_in6&>(address));
}
}  // namespace

std::string FindPublicHost(const std::string& name) {
    addrinfo wanted{.ai_socktype = SOCK_STREAM}, *first = nullptr;
    if (getaddrinfo(name.c_str(), nullptr, &wanted, &first) != 0) return "";
    std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> found(first, freeaddrinfo);
    char text[NI_MAXHOST];
    for (addrinfo* each = first; each; each = each->ai_next) {
        if (!IsPublic(*each->ai_addr)) continue;
        // Returns the checked address, not the name, because a second lookup could give another
        // one.
        if (getnameinfo(each->ai_addr, each->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) == 0)
            return text;
    }
    return "";
}
