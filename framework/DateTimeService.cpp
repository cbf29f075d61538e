#include "framework/DateTimeService.h"

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Network.h"
#include "engine/device/Preferences.h"
#include "framework/LocalTime.h"
#include "framework/Settings.h"
#include "framework/UnbiasedTime.h"

namespace {
constexpr size_t PacketSize = 48;
constexpr float RetryInterval = 3;         // seconds between two requests to the time server
constexpr time_t ResponseTimeout = 3;      // seconds to wait for the response of each address
constexpr double FirstRequestTimeout = 2;  // seconds that the start of the game waits for the first request
// Key of a preference. The preference contains the device's boot ID if the game has waited for a time server in vain.
constexpr const char* LastTimeoutBootKey = "DateTimeService.Waited";

uint64_t ReadUint32(std::string_view packet, size_t offset) {
    uint64_t number = 0;
    for (size_t i = 0; i < 4; i++) number = number << 8 | uint8_t(packet[offset + i]);
    return number;
}

// Formats a time like "12/29/2026 3:17:53 PM".
std::string FormatUsDate(DateTime time) {
    int hours = time.TimeOfDay().Hours();
    return Format("{0}/{1}/{2} {3}:{4} {5}", time.Month(), time.Day(), time.Year(), (hours + 11) % 12 + 1,
                  time.ToString("mm:ss"), hours < 12 ? "AM" : "PM");
}

class DateTimeService : public IDateTimeService {
public:
    int Priority() const override { return -1; }  // starts first, because other services need the time
    // If the clock may be wrong, waits for a time server, because the game must not load the daily content of a wrong
    // day.
    Task<> OnInit(Architecture&) override {
        const bool mayClockBeWrong = UnbiasedTime::IsUncertain();
        SynchroniseInBackground(mayClockBeWrong ? 0 : RetryInterval);
        if (mayClockBeWrong) co_await WaitForFirstRequest();
    }
    void OnUpdate() override { UnbiasedTime::SaveCurrentTimeIfMinutePassed(); }
    DateTime NowUtc() const override { return UnbiasedTime::UtcNow(); }

private:
    // Waits until the first request has ended, or for two seconds. After a timeout, later starts of the game do not
    // wait again until the device restarts.
    Task<> WaitForFirstRequest() {
        const std::string bootId = std::to_string(Clock::GetBootId());
        const bool hasTimedOutBefore = Preferences::GetText(LastTimeoutBootKey) == bootId;
        if (hasTimedOutBefore) co_return;
        const double deadline = Time::RealTimeNow() + FirstRequestTimeout;
        co_await WaitUntil{[this, deadline] { return requestCount > 0 || Time::RealTimeNow() >= deadline; }};
        const bool hasTimedOut = requestCount == 0;
        if (hasTimedOut) Preferences::Set(LastTimeoutBootKey, bootId);
    }

    // Sends requests to the time server until it responds. Callers do not wait for the returned task.
    Task<> SynchroniseInBackground(float firstDelay) {
        float delay = firstDelay;
        std::optional<DateTime> serverTime;
        while (!serverTime) {
            co_await Delay(delay);
            serverTime = co_await RequestTime();
            if (serverTime) UnbiasedTime::SetServerTime(*serverTime);
            requestCount++;
            delay = RetryInterval;
        }
        Log("[NtpDateTime] Date is synchronized: " + FormatUsDate(ToLocalTime(UnbiasedTime::UtcNow())));
    }

    static Task<std::optional<DateTime>> RequestTime() {
        if (auto simulatedTime = Clock::GetSimulatedTime()) co_return simulatedTime;
        const std::string publicServer = "pool.ntp.org";
        const std::string server = GetSetting("TimeServer", publicServer);
        const bool isOffline = server == publicServer && !Network::IsReachable();
        if (isOffline) co_return {};
        auto [serverTime, receivedAt] = co_await RunOnWorkerThread([server] {
            return std::pair{RequestNetworkTime(server), Clock::GetRealDeviceUptime()};
        });
        if (!serverTime) {
            Log("[NtpDateTime] NTP sync failed.");
            co_return {};
        }
        // The device may have slept after the response arrived, so add the time since then.
        const double secondsSinceResponse = Clock::GetRealDeviceUptime() - receivedAt;
        co_return serverTime->AddSeconds(secondsSinceResponse);
    }

    int requestCount = 0;  // finished requests, with or without a response
};
SERVICE(IDateTimeService, DateTimeService)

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
