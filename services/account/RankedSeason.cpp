// The current season of the arena. The server decides when a season starts and ends. The device fetches these times,
// and remembers to which season the player's score belongs. ArenaScores.cpp uploads the score.
#include "services/account/RankedSeason.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Network.h"
#include "framework/UnbiasedTime.h"
#include "save/player/General.h"
#include "services/web/ServerAddress.h"

namespace {
struct SeasonTimes {
    std::string Start;  // in the server's format
    TimeSpan TimeLeft;
    double FetchedAt = 0;  // device uptime in seconds
};
std::optional<SeasonTimes> seasonTimes;
// If the device's clock was wrong, the season times of the built-in server are wrong too, so discard them.
const Subscription timeCorrectedListener = On::TimeCorrected.Listen([] {
    if (UsesBuiltInServer()) seasonTimes.reset();
});

// Requests the season's times from the server. If the player leaves the game at this moment, the response waits until
// the player returns, and the time in it is wrong. Then, requests the times again.
Task<ReadArenaTimeResponse> RequestSeasonTimes() {
    constexpr double maxResponseAge = 5;  // seconds since the response arrived
    while (true) {
        const ReadArenaTimeResponse response = co_await CallServer(ReadArenaTimeRequest{});
        if (response.Age <= maxResponseAge) co_return response;
    }
}

// Returns nullopt if a time is missing or invalid, or if the season has already ended.
std::optional<SeasonTimes> ParseSeasonTimes(const ReadArenaTimeResponse& response) {
    DateTime now, start, end;
    const bool hasAllTimes =
        FromText(response.NowTime, now) && FromText(response.StartTime, start) && FromText(response.EndTime, end);
    if (!hasAllTimes || end < now) return std::nullopt;
    return SeasonTimes{.Start = response.StartTime, .TimeLeft = end - now, .FetchedAt = Clock::GetDeviceUptime()};
}

// Compares the starts of two seasons. In the server's format, such as "2026-01-05 08:00:00", the texts have the same
// order as the times.
bool IsLaterSeason(const std::string& seasonStart, const std::string& otherStart) { return seasonStart > otherStart; }

// A player who sets the clock forward can join a season that has not started yet. Such a player has to wait for this
// season. But nobody has to wait for years, because then the device's clock was wrong by accident.
bool MustWaitForJoinedSeason(const std::string& joinedSeason, const std::string& currentSeason) {
    DateTime joinedStart;
    const bool isValid = FromText(joinedSeason, joinedStart);
    if (!isValid || !IsLaterSeason(joinedSeason, currentSeason)) return false;
    const bool isYearsAway = UnbiasedTime::IsImpossiblyLate(joinedStart);
    return !isYearsAway;
}
}  // namespace

bool RankedSeason::HasServerConnection() { return IsServerOnThisDevice() || Network::IsReachable(); }

Task<bool> RankedSeason::FetchSeasonTimes() {
    std::optional<SeasonTimes> fetchedTimes;
    try {
        fetchedTimes = ParseSeasonTimes(co_await RequestSeasonTimes());
    } catch (const std::exception& exception) {
        Log(std::string("[Season] ") + exception.what());
    }
    if (fetchedTimes) seasonTimes = fetchedTimes;
    co_return fetchedTimes.has_value();
}

std::string RankedSeason::GetSeasonStart() { return seasonTimes ? seasonTimes->Start : ""; }

std::optional<TimeSpan> RankedSeason::GetTimeLeft() {
    if (!seasonTimes) return std::nullopt;
    const double secondsSinceFetch = std::floor(Clock::GetDeviceUptime() - seasonTimes->FetchedAt);
    return seasonTimes->TimeLeft - TimeSpan::FromSeconds(secondsSinceFetch);
}

bool RankedSeason::IsRunning() {
    const std::optional<TimeSpan> timeLeft = GetTimeLeft();
    return timeLeft && *timeLeft >= TimeSpan{};
}

bool RankedSeason::HasSeasonChanged() {
    const std::string& joinedSeason = Save::General.season;
    if (!seasonTimes || joinedSeason.empty()) return false;
    // A change back to an earlier season does not count, because the player could get that season's rewards twice.
    return IsLaterSeason(seasonTimes->Start, joinedSeason);
}

void RankedSeason::JoinCurrentSeason() {
    if (!seasonTimes) return;
    std::string& joinedSeason = Save::General.season;
    if (MustWaitForJoinedSeason(joinedSeason, seasonTimes->Start)) return;
    joinedSeason = seasonTimes->Start;
    Save::MarkRecordsChanged();
}
