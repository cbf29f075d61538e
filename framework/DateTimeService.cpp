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
constexpr float RetryInterval = 3;  // seconds between two attempts; also the timeout for each address
constexpr double StartTimeout = 2;  // how many seconds the start of the game waits for the first attempt
// Preference with the boot ID of the device, stored if the first attempt has not ended within `StartTimeout`.
constexpr const char* LastWaitKey = "DateTimeService.Waited";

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
    // If the clock may be wrong, waits up to 2 seconds for a time server, because the game must not load the content of
    // a wrong day. After such a timeout, the game does not wait again until the device restarts.
    int Priority() const override { return -1; }
    Task<> OnInit(Architecture&) override {
        bool isUncertain = UnbiasedTime::IsUncertain();
        Synchronise(isUncertain ? 0 : RetryInterval);
        const std::string boot = std::to_string(Clock::GetBootId());
        if (!isUncertain || Preferences::GetText(LastWaitKey) == boot) co_return;
        double deadline = Time::NowIncludingPauses() + StartTimeout;
        co_await WaitUntil{[this, deadline] { return attempts > 0 || Time::NowIncludingPauses() >= deadline; }};
        if (attempts == 0) Preferences::Set(LastWaitKey, boot);
    }
    void OnUpdate() override { UnbiasedTime::SaveCurrentTimeIfMinutePassed(); }
    DateTime NowUtc() const override { return UnbiasedTime::UtcNow(); }

private:
    Task<> Synchronise(float delay) {
        for (std::optional<DateTime> response; !response; delay = RetryInterval) {
            co_await Delay(delay);
            response = co_await RequestTime();
            if (response) UnbiasedTime::SetServerTime(*response);
            attempts++;
        }
        Log("[NtpDateTime] Date is synchronized: " + FormatUsDate(ToLocalTime(UnbiasedTime::UtcNow())));
    }

    static Task<std::optional<DateTime>> RequestTime() {
        if (auto simulated = Clock::GetSimulatedTime()) co_return simulated;
        const std::string publicServer = "pool.ntp.org";
        const std::string server = GetSetting("TimeServer", publicServer);
        if (server == publicServer && !Network::IsReachable()) co_return {};
        auto [response, receivedAt] = co_await RunOnWorkerThread([server] {
            return std::pair{RequestNetworkTime(server), Clock::GetUnsimulatedUptime()};
        });
        if (!response) {
            Log("[NtpDateTime] NTP sync failed.");
            co_return {};
        }
        // The device may have slept after the response arrived, so add the time since then.
        co_return response->AddSeconds(Clock::GetUnsimulatedUptime() - receivedAt);
    }

    int attempts = 0;
};
SERVICE(IDateTimeService, DateTimeService)

std::optional<DateTime> RequestTimeFrom(const addrinfo& address) {
    int socket = ::socket(address.ai_family, SOCK_DGRAM, 0);
    timeval timeout{int(RetryInterval), 0};
    setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
    std::string request(PacketSize, '\0');
    request[0] = 0x1B;  // NTP version 3, client mode
    const bool isSent =
        connect(socket, address.ai_addr, address.ai_addrlen) == 0 && send(socket, request.data(), PacketSize, 0) > 0;
    std::string response(PacketSize + 1, '\0');
    const ssize_t size = isSent ? recv(socket, response.data(), response.size(), 0) : -1;
    close(socket);
    return size < 0 ? std::nullopt : ParseNetworkTime(std::string_view(response).substr(0, size));
}
}  // namespace

std::optional<DateTime> ParseNetworkTime(std::string_view ntpPacket) {
    if (ntpPacket.size() != PacketSize) return {};
    constexpr int ServerMode = 4, UnsynchronizedLeap = 3, MaxStratum = 15;
    constexpr size_t SecondsOffset = 40, FractionOffset = 44;
    const int leap = uint8_t(ntpPacket[0]) >> 6;
    const int mode = ntpPacket[0] & 7;
    const int stratum = uint8_t(ntpPacket[1]);
    uint64_t seconds = ReadUint32(ntpPacket, SecondsOffset);
    const uint64_t fraction = ReadUint32(ntpPacket, FractionOffset);
    const bool isSynchronizedServer =
        mode == ServerMode && leap != UnsynchronizedLeap && stratum >= 1 && stratum <= MaxStratum;
    const bool hasTime = seconds != 0 || fraction != 0;
    if (!isSynchronizedServer || !hasTime) return {};
    if (seconds < uint64_t(1) << 31) seconds += uint64_t(1) << 32;  // NTP's 32-bit seconds overflow in 2036
    int64_t milliseconds = int64_t(seconds * 1000 + (fraction * 1000 >> 32));
    return DateTime(1900, 1, 1) + TimeSpan{milliseconds * (TimeSpan::PerSecond / 1000)};
}

std::optional<DateTime> RequestNetworkTime(const std::string& serverAddress) {
    size_t colon = serverAddress.find(':');
    std::string port = colon == serverAddress.npos ? "123" : serverAddress.substr(colon + 1);
    const addrinfo hints{.ai_socktype = SOCK_DGRAM};
    addrinfo* addresses = nullptr;
    if (getaddrinfo(serverAddress.substr(0, colon).c_str(), port.c_str(), &hints, &addresses) != 0) return {};
    std::optional<DateTime> time;
    for (addrinfo* address = addresses; address && !time; address = address->ai_next) time = RequestTimeFrom(*address);
    freeaddrinfo(addresses);
    return time;
}
