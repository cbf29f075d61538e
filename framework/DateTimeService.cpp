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
constexpr float Pause = 3;      // seconds between two attempts, and the longest wait for an answer from one address
constexpr double Patience = 2;  // seconds for which the game waits for the first one
constexpr const char* WaitedKey = "DateTimeService.Waited";  // the run of the device in which it has waited in vain

uint64_t Number(std::string_view packet, size_t at) {
    uint64_t number = 0;
    for (size_t i = 0; i < 4; i++) number = number << 8 | uint8_t(packet[at + i]);
    return number;
}

// "12/29/2026 3:17:53 PM"
std::string EnglishText(DateTime moment) {
    int hours = moment.TimeOfDay().Hours();
    return Format("{0}/{1}/{2} {3}:{4} {5}", moment.Month(), moment.Day(), moment.Year(), (hours + 11) % 12 + 1,
                  moment.ToString("mm:ss"), hours < 12 ? "AM" : "PM");
}

class DateTimeService : public IDateTimeService {
public:
    // The game waits for it only while the time is in doubt, and then for a moment: what it loads by a wrong clock is
    // not what today brings. Where no server answers it waits once for each start of the device.
    int Priority() const override { return -1; }
    Task<> OnInit(Architecture&) override {
        bool mayBeWrong = UnbiasedTime::IsUncertain();
        Synchronise(mayBeWrong ? 0 : Pause);
        const std::string boot = std::to_string(Clock::GetBootId());
        if (!mayBeWrong || Preferences::GetText(WaitedKey) == boot) co_return;
        double limit = Time::RealNow() + Patience;
        co_await WaitUntil{[this, limit] { return attempts > 0 || Time::RealNow() >= limit; }};
        if (attempts == 0) Preferences::Set(WaitedKey, boot);
    }
    void OnUpdate() override { UnbiasedTime::SaveCurrentTimeEachMinute(); }
    DateTime NowUtc() const override { return UnbiasedTime::UtcNow(); }

private:
    Task<> Synchronise(float wait) {
        for (std::optional<DateTime> answer; !answer; wait = Pause) {
            co_await Delay(wait);
            answer = co_await Ask();
            if (answer) UnbiasedTime::SetServerTime(*answer);
            attempts++;
        }
        Log("[NtpDateTime] Date is synchronized: " + EnglishText(ToLocalTime(UnbiasedTime::UtcNow())));
    }

    static Task<std::optional<DateTime>> Ask() {
        if (auto simulated = Clock::GetSimulatedTime()) co_return simulated;
        const std::string publicServer = "pool.ntp.org", server = GetSetting("TimeServer", publicServer);
        if (server == publicServer && !Network::IsReachable()) co_return {};
        auto [answer, came] = co_await RunOnWorkerThread([server] {
            return std::pair{RequestNetworkTime(server), Clock::GetRealUptime()};
        });
        if (!answer) Log("[NtpDateTime] NTP sync failed.");
        else answer = answer->AddSeconds(Clock::GetRealUptime() - came);  // the game may have been in the background
        co_return answer;
    }

    int attempts = 0;
};
SERVICE(IDateTimeService, DateTimeService)

std::optional<DateTime> AskAt(const addrinfo& place) {
    int socket = ::socket(place.ai_family, SOCK_DGRAM, 0);
    timeval patience{int(Pause), 0};
    setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    std::string request(PacketSize, '\0'), answer(PacketSize + 1, '\0');
    request[0] = 0x1B;  // version 3, from a client
    ssize_t size = -1;
    if (connect(socket, place.ai_addr, place.ai_addrlen) == 0 && send(socket, request.data(), PacketSize, 0) > 0)
        size = recv(socket, answer.data(), answer.size(), 0);
    close(socket);
    return size < 0 ? std::nullopt : ParseNetworkTime(std::string_view(answer).substr(0, size));
}
}  // namespace

std::optional<DateTime> ParseNetworkTime(std::string_view packet) {
    if (packet.size() != PacketSize) return {};
    int leap = uint8_t(packet[0]) >> 6, mode = packet[0] & 7, stratum = uint8_t(packet[1]);
    uint64_t seconds = Number(packet, 40), fraction = Number(packet, 44);
    constexpr int server = 4, unset = 3, farthest = 15;
    bool knows = mode == server && leap != unset && stratum >= 1 && stratum <= farthest && (seconds || fraction);
    if (!knows) return {};
    if (seconds < uint64_t(1) << 31) seconds += uint64_t(1) << 32;  // the count began anew in 2036
    int64_t milliseconds = int64_t(seconds * 1000 + (fraction * 1000 >> 32));
    return DateTime(1900, 1, 1) + TimeSpan{milliseconds * (TimeSpan::PerSecond / 1000)};
}

std::optional<DateTime> RequestNetworkTime(const std::string& server) {
    size_t colon = server.find(':');
    std::string port = colon == server.npos ? "123" : server.substr(colon + 1);
    addrinfo wanted{.ai_socktype = SOCK_DGRAM}, *found = nullptr;
    if (getaddrinfo(server.substr(0, colon).c_str(), port.c_str(), &wanted, &found) != 0) return {};
    std::optional<DateTime> time;
    for (addrinfo* place = found; place && !time; place = place->ai_next) time = AskAt(*place);
    freeaddrinfo(found);
    return time;
}
