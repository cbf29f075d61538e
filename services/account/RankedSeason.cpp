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

// The season to which the player's score belongs, compared with the server's current one.
enum class SeasonOfScore {
    None,      // the player can join the current season at once
    Ended,     // the player first gets the rewards of this season, and then joins the current one
    Current,   // the player has already joined the current season
    Upcoming,  // the player has set the clock forward, and has to wait for this season
};

// Must only be called if the times of the current season are known.
SeasonOfScore GetSeasonOfScore() {
    const std::string &joinedSeason = Save::General.season, &currentSeason = seasonTimes->Start;
    if (joinedSeason.empty()) return SeasonOfScore::None;
    if (joinedSeason == currentSeason) return SeasonOfScore::Current;
    // In the server's format, such as "2026-01-05 08:00:00", the texts have the same order as the times.
    if (joinedSeason < currentSeason) return SeasonOfScore::Ended;
    // Nobody has to wait for years, because then the device's clock was wrong by accident.
    DateTime joinedStart;
    const bool canWait = FromText(joinedSeason, joinedStart) && !UnbiasedTime::IsImpossiblyLate(joinedStart);
    return canWait ? SeasonOfScore::Upcoming : SeasonOfScore::None;
}

// The built-in server uses the device's clock. If the clock was wrong, the fetched times are wrong too.
void DiscardWrongSeasonTimes() {
    if (UsesBuiltInServer()) seasonTimes.reset();
}
const Subscription timeCorrectedListener = On::TimeCorrected.Listen(DiscardWrongSeasonTimes);
}  // namespace

// A server on this device, such as the built-in one, needs no network.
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

bool RankedSeason::HasSeasonChanged() { return seasonTimes && GetSeasonOfScore() == SeasonOfScore::Ended; }

// Does nothing while the player has to wait for an upcoming season. Otherwise, the player could return to the current
// season and get its rewards twice.
void RankedSeason::JoinCurrentSeason() {
    if (!seasonTimes || GetSeasonOfScore() == SeasonOfScore::Upcoming) return;
    Save::General.season = seasonTimes->Start;
    Save::MarkRecordsChanged();
}
