// Asks time servers for the current time with the Network Time Protocol (NTP).
#include "framework/NetworkTime.h"

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {
constexpr size_t PacketSize = 48;
constexpr time_t ResponseTimeout = 3;  // seconds to wait for the response of each address

uint64_t ReadUint32(std::string_view packet, size_t offset) {
    uint64_t number = 0;
    for (size_t i = 0; i < 4; i++) number = number << 8 | uint8_t(packet[offset + i]);
    return number;
}

bool SendTimeRequest(int socket, const addrinfo& address) {
    std::string request(PacketSize, '\0');
    request[0] = 0x1B;  // NTP version 3, client mode
    const bool isConnected = connect(socket, address.ai_addr, address.ai_addrlen) == 0;
    return isConnected && send(socket, request.data(), PacketSize, 0) > 0;
}

std::optional<DateTime> RequestTimeFrom(const addrinfo& address) {
    constexpr size_t oversizedPacketSize = PacketSize + 1;  // ParseNetworkTime() rejects packets that are too long
    const int udpSocket = socket(address.ai_family, SOCK_DGRAM, 0);
    if (udpSocket == -1) return {};
    const timeval timeout{.tv_sec = ResponseTimeout, .tv_usec = 0};
    setsockopt(udpSocket, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
    std::string response(oversizedPacketSize, '\0');
    const bool isSent = SendTimeRequest(udpSocket, address);
    const ssize_t responseSize = isSent ? recv(udpSocket, response.data(), response.size(), 0) : -1;
    close(udpSocket);
    const bool hasResponse = responseSize >= 0;
    if (!hasResponse) return {};
    return ParseNetworkTime(std::string_view(response).substr(0, responseSize));
}

// Whether the packet is the response of a server that knows the time.
bool IsFromSynchronizedServer(std::string_view ntpPacket) {
    constexpr int serverMode = 4, unsynchronizedLeap = 3, maxStratum = 15;
    const int leap = uint8_t(ntpPacket[0]) >> 6;
    const int mode = ntpPacket[0] & 7;
    const int stratum = uint8_t(ntpPacket[1]);
    return mode == serverMode && leap != unsynchronizedLeap && stratum >= 1 && stratum <= maxStratum;
}
}  // namespace

std::optional<DateTime> ParseNetworkTime(std::string_view ntpPacket) {
    constexpr size_t secondsOffset = 40, fractionOffset = 44;  // positions in the packet
    constexpr uint64_t secondsPerEra = uint64_t(1) << 32;      // NTP's 32-bit seconds overflow in 2036
    if (ntpPacket.size() != PacketSize || !IsFromSynchronizedServer(ntpPacket)) return {};
    uint64_t secondsSince1900 = ReadUint32(ntpPacket, secondsOffset);
    const uint64_t fraction = ReadUint32(ntpPacket, fractionOffset);
    const bool hasTime = secondsSince1900 != 0 || fraction != 0;
    if (!hasTime) return {};
    const bool isInNextEra = secondsSince1900 < secondsPerEra / 2;
    if (isInNextEra) secondsSince1900 += secondsPerEra;
    const auto milliseconds = int64_t(secondsSince1900 * 1000 + (fraction * 1000 >> 32));
    return DateTime(1900, 1, 1) + TimeSpan{milliseconds * (TimeSpan::PerSecond / 1000)};
}

std::optional<DateTime> RequestNetworkTime(const std::string& serverAddress) {
    const size_t colon = serverAddress.find(':');
    const std::string host = serverAddress.substr(0, colon);
    const std::string port = colon == serverAddress.npos ? "123" : serverAddress.substr(colon + 1);
    const addrinfo hints{.ai_socktype = SOCK_DGRAM};
    addrinfo* addresses = nullptr;
    const bool isHostFound = getaddrinfo(host.c_str(), port.c_str(), &hints, &addresses) == 0;
    if (!isHostFound) return {};
    std::optional<DateTime> time;
    for (addrinfo* address = addresses; address && !time; address = address->ai_next) time = RequestTimeFrom(*address);
    freeaddrinfo(addresses);
    return time;
}
