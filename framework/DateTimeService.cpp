// Asks a time server for the current time, because the device's clock may be wrong. When the game starts:
// 1. SynchroniseInBackground() sends requests to the time server until it responds.
// 2. If the clock may be wrong, the start of the game waits for the first request, but at most two seconds.
// 3. UnbiasedTime::SetServerTime() corrects the game's clock.
//
// In the log, this service is called NtpDateTime, after the protocol of time servers.
//
// This file uses three clocks: `Time` measures delays in the game, `Clock` reads the device's clock and uptime, and
// `UnbiasedTime` is the corrected clock that all other code uses for dates.
#include "framework/DateTimeService.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Network.h"
#include "engine/device/Preferences.h"
#include "framework/LocalTime.h"
#include "framework/NetworkTime.h"
#include "framework/Settings.h"
#include "framework/UnbiasedTime.h"

namespace {
constexpr float RetryInterval = 3;         // seconds between two requests to the time server
constexpr double FirstRequestTimeout = 2;  // seconds that the start of the game waits for the first request

// A device without a connection must not delay every start of the game. So the game remembers that it has waited in
// vain, until the device restarts. The preference contains the device's boot ID.
constexpr const char* LastTimeoutBootKey = "DateTimeService.Waited";
bool HasTimedOutSinceBoot() { return Preferences::GetText(LastTimeoutBootKey) == std::to_string(Clock::GetBootId()); }
void RememberTimeout() { Preferences::Set(LastTimeoutBootKey, std::to_string(Clock::GetBootId())); }

// Formats a time like "12/29/2026 3:17:53 PM". The log uses this format for the result of the synchronisation.
std::string FormatForLog(DateTime time) {
    const int hour = time.TimeOfDay().Hours();
    const int hourOnClockFace = hour % 12 == 0 ? 12 : hour % 12;
    return Format("{0}/{1}/{2} {3}:{4} {5}", time.Month(), time.Day(), time.Year(), hourOnClockFace,
                  time.ToString("mm:ss"), hour < 12 ? "AM" : "PM");
}

class DateTimeService : public IDateTimeService {
public:
    int Priority() const override { return -1; }  // starts first, because other services need the time
    // If the clock may be wrong, waits for a time server, because the game must not load the daily content of a wrong
    // day.
    Task<> OnInit(Architecture&) override {
        const bool mayClockBeWrong = UnbiasedTime::IsUncertain();
        constexpr float noDelay = 0, delayWhileGameStarts = 3;  // without doubts, the request can wait
        SynchroniseInBackground(mayClockBeWrong ? noDelay : delayWhileGameStarts);
        if (mayClockBeWrong) co_await WaitForFirstRequest();
    }
    void OnUpdate() override { UnbiasedTime::SaveCurrentTimeIfMinutePassed(); }
    DateTime NowUtc() const override { return UnbiasedTime::UtcNow(); }

private:
    // Waits until the first request has ended, with or without a response, but not longer than `FirstRequestTimeout`.
    Task<> WaitForFirstRequest() {
        if (HasTimedOutSinceBoot()) co_return;
        const double deadline = Time::RealTimeNow() + FirstRequestTimeout;
        co_await WaitUntil{[this, deadline] { return hasFinishedFirstRequest || Time::RealTimeNow() >= deadline; }};
        if (!hasFinishedFirstRequest) RememberTimeout();
    }

    // Sends requests to the time server until it responds. Callers do not wait for the returned task.
    Task<> SynchroniseInBackground(float firstDelay) {
        float delay = firstDelay;
        std::optional<DateTime> serverTime;
        while (!serverTime) {
            co_await Delay(delay);
            serverTime = co_await RequestTime();
            if (serverTime) UnbiasedTime::SetServerTime(*serverTime);
            hasFinishedFirstRequest = true;
            delay = RetryInterval;
        }
        Log("[NtpDateTime] Date is synchronized: " + FormatForLog(ToLocalTime(UnbiasedTime::UtcNow())));
    }

    // Returns nullopt if the device is offline or the server does not respond.
    static Task<std::optional<DateTime>> RequestTime() {
        if (auto simulatedTime = Clock::GetSimulatedTime()) co_return simulatedTime;
        const std::string publicServer = "pool.ntp.org";
        const std::string server = GetSetting("TimeServer", publicServer);
        const bool isOffline = server == publicServer && !Network::IsReachable();
        if (isOffline) co_return {};
        const std::optional<DateTime> serverTime = co_await RequestTimeFrom(server);
        if (!serverTime) Log("[NtpDateTime] NTP sync failed.");
        co_return serverTime;
    }

    static Task<std::optional<DateTime>> RequestTimeFrom(std::string server) {
        const auto [serverTime, receivedAt] = co_await RunOnWorkerThread([server] {
            return std::pair{RequestNetworkTime(server), Clock::GetRealDeviceUptime()};
        });
        if (!serverTime) co_return {};
        // The device may have slept after the response arrived, so add the time since then.
        const double secondsSinceResponse = Clock::GetRealDeviceUptime() - receivedAt;
        co_return serverTime->AddSeconds(secondsSinceResponse);
    }

    bool hasFinishedFirstRequest = false;  // set by SynchroniseInBackground()
};
SERVICE(IDateTimeService, DateTimeService)
}  // namespace
