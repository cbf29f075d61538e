#include "services/account/RankedSeason.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Network.h"
#include "framework/UnbiasedTime.h"
#include "save/events/Tournament.h"
#include "save/player/General.h"
#include "services/account/Account.h"
#include "services/account/Commands.h"
#include "services/account/Secrets.h"
#include "services/web/ServerAddress.h"

namespace {
struct SeasonTimes {
    std::string Start;  // in the server's format; identifies the season
    TimeSpan TimeLeft;
    double FetchedAt = 0;  // device uptime in seconds
};
std::optional<SeasonTimes> seasonTimes;
// If the device's clock was wrong, the season times of the built-in server are wrong too, so discard them.
const Subscription timeCorrectedListener = On::TimeCorrected.Listen([] {
    if (UsesBuiltInServer()) seasonTimes.reset();
});

// The score that the server last accepted, and the token that was used. After a sign-in with a new token, the score is
// sent again, because the server may have deleted it.
struct PostedScore {
    std::string Token, Season;
    int Points = 0;
    bool operator==(const PostedScore&) const = default;
};
PostedScore lastPostedScore;

// Requests the season's times from the server, as often as necessary to get a recent response.
Task<ReadArenaTimeResponse> RequestSeasonTimes() {
    constexpr double maxResponseAge = 5;  // seconds; exceeded if the game was in the background during the request
    ReadArenaTimeResponse response;
    do {
        response = co_await CallServer(ReadArenaTimeRequest{});
    } while (response.Age > maxResponseAge);
    co_return response;
}

// Returns nullopt if a time is missing or invalid, or if the season has already ended.
std::optional<SeasonTimes> ParseSeasonTimes(const ReadArenaTimeResponse& response) {
    DateTime now, start, end;
    const bool hasAllTimes =
        FromText(response.NowTime, now) && FromText(response.StartTime, start) && FromText(response.EndTime, end);
    if (!hasAllTimes || end < now) return std::nullopt;
    return SeasonTimes{.Start = response.StartTime, .TimeLeft = end - now, .FetchedAt = Clock::GetDeviceUptime()};
}

// Whether the player has joined a later season by changing the clock, and has to wait until that season starts. Returns
// false if that season is impossibly far in the future.
bool HasJoinedLaterSeason() {
    const std::string& joinedSeason = Save::General.season;
    DateTime joinedStart;
    if (joinedSeason <= seasonTimes->Start || !FromText(joinedSeason, joinedStart)) return false;
    DateTime plausibleStart = joinedStart;
    UnbiasedTime::ClampFutureTime({plausibleStart});
    return joinedStart == plausibleStart;
}
}  // namespace

bool RankedSeason::HasServerConnection() {
    // Only addresses on this device can start with "http://".
    bool isOnThisMachine = UsesBuiltInServer() || GetServerAddress().starts_with("http://");
    return isOnThisMachine || Network::IsReachable();
}

Task<bool> RankedSeason::FetchSeasonTimes() {
    std::optional<SeasonTimes> fetchedTimes;
    try {
        fetchedTimes = ParseSeasonTimes(co_await RequestSeasonTimes());
    } catch (const std::exception& exception) {
        Log(std::string("[Season] ") + exception.what());
    }
    if (!fetchedTimes) co_return false;
    seasonTimes = fetchedTimes;
    co_return true;
}

std::optional<TimeSpan> RankedSeason::GetTimeLeft() {
    if (!seasonTimes) return std::nullopt;
    const double secondsSinceFetch = std::floor(Clock::GetDeviceUptime() - seasonTimes->FetchedAt);
    return seasonTimes->TimeLeft - TimeSpan::FromSeconds(secondsSinceFetch);
}

bool RankedSeason::IsRunning() {
    const std::optional<TimeSpan> timeLeft = GetTimeLeft();
    return timeLeft && *timeLeft >= TimeSpan{};
}

// Returns false if the server's season is earlier than the player's. Otherwise, the player could get the rewards of a
// season twice. Start times can be compared as text.
bool RankedSeason::HasSeasonChanged() {
    const std::string& joinedSeason = Save::General.season;
    return seasonTimes && !joinedSeason.empty() && joinedSeason < seasonTimes->Start;
}

void RankedSeason::JoinCurrentSeason() {
    if (!seasonTimes || HasJoinedLaterSeason()) return;
    Save::General.season = seasonTimes->Start;
    Save::MarkRecordsChanged();
}

Task<> RankedSeason::UploadScore() {
    const bool isSignedIn = co_await Account::EnsureSignedIn();
    if (!isSignedIn || Account::HasProgressOfAnotherPlayer()) co_return;
    const bool hasScoreInThisSeason = IsRunning() && !HasSeasonChanged() && !Save::Tournament.IsNoRank();
    if (!hasScoreInThisSeason) co_return;
    // Copied, because the season, the points or the account can change before the response arrives.
    const PostedScore score{
        .Token = Secrets::GetAccountToken(), .Season = seasonTimes->Start, .Points = Save::Tournament.Point};
    if (score == lastPostedScore) co_return;
    try {
        UpdateArenaScoreResponse response = co_await Execute(
            UpdateArenaScoreCommand{.UserId = Account::GetId(), .Score = score.Points, .StartTime = score.Season});
        if (response.IsSucceeded()) lastPostedScore = score;
    } catch (const std::exception& exception) {
        Log(std::string("[Season] ") + exception.what());
    }
}

Task<std::optional<std::vector<ArenaRankModel>>> RankedSeason::FetchLeaderboard() {
    try {
        auto response = co_await CallServer(ReadArenaLeaderboardRequest{});
        if (response.IsStatusOk()) co_return response.Tops;
    } catch (const std::exception& e) {
        Log(std::string("[Leaderboard] ") + e.what());
    }
    co_return std::nullopt;
}
