// Asks time servers for the current time with the Network Time Protocol (NTP).
#include "framework/NetworkTime.h"

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <memory>

namespace {
constexpr size_t PacketSize = 48;
constexpr time_t ResponseTimeout = 3;  // seconds to wait for the response of each address

uint64_t ReadUint32(std::string_view packet, size_t offset) {
    uint64_t number = 0;
    for (size_t i = 0; i < 4; i++) number = number << 8 | uint8_t(packet[offset + i]);
    return number;
}

// A UDP socket, which is closed by the destructor.
class UdpSocket {
public:
    explicit UdpSocket(int addressFamily) : handle(socket(addressFamily, SOCK_DGRAM, 0)) {}
    UdpSocket(const UdpSocket&) = delete;
    ~UdpSocket() {
        if (IsOpen()) close(handle);
    }
    bool IsOpen() const { return handle != -1; }

    // Sends a packet to an address. Returns false if this fails.
    bool Send(const addrinfo& address, const std::string& packet) {
        const bool isConnected = connect(handle, address.ai_addr, address.ai_addrlen) == 0;
        return isConnected && send(handle, packet.data(), packet.size(), 0) > 0;
    }
    // Waits for a packet. Returns nullopt after a timeout.
    std::optional<std::string> Receive(size_t maxSize) {
        const timeval timeout{.tv_sec = ResponseTimeout, .tv_usec = 0};
        setsockopt(handle, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
        std::string packet(maxSize, '\0');
        const ssize_t size = recv(handle, packet.data(), packet.size(), 0);
        if (size < 0) return {};
        packet.resize(size);
        return packet;
    }

private:
    const int handle;
};

std::optional<DateTime> RequestTimeFrom(const addrinfo& address) {
    std::string request(PacketSize, '\0');
    request[0] = 0x1B;  // NTP version 3, client mode
    UdpSocket socket(address.ai_family);
    if (!socket.IsOpen() || !socket.Send(address, request)) return {};
    const std::optional<std::string> response = socket.Receive(PacketSize + 1);  // to notice packets that are too long
    if (!response) return {};
    return ParseNetworkTime(*response);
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
    addrinfo* foundAddresses = nullptr;
    const bool isHostFound = getaddrinfo(host.c_str(), port.c_str(), &hints, &foundAddresses) == 0;
    if (!isHostFound) return {};
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> addresses(foundAddresses, freeaddrinfo);
    std::optional<DateTime> time;
    for (addrinfo* address = addresses.get(); address && !time; address = address->ai_next)
        time = RequestTimeFrom(*address);
    return time;
}
