// The current season of the arena. The server decides when a season starts and ends. The device fetches these times,
// uploads the player's score, and fetches the leaderboard.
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
    std::string Start;  // identifies the season; in the server's format, in which later times are also greater as texts
    TimeSpan TimeLeft;
    double FetchedAt = 0;  // device uptime in seconds
};
std::optional<SeasonTimes> seasonTimes;
// If the device's clock was wrong, the season times of the built-in server are wrong too, so discard them.
const Subscription timeCorrectedListener = On::TimeCorrected.Listen([] {
    if (UsesBuiltInServer()) seasonTimes.reset();
});

// A score that the server has accepted. After each new sign-in, the game sends the score again, because the server may
// have deleted it.
struct SentScore {
    std::string SignInId;  // identifies the sign-in; the account's token, which changes at each sign-in
    std::string SeasonStart;
    int Score = 0;
    bool operator==(const SentScore&) const = default;
};
SentScore lastSentScore;

// Returns the player's score in the current season, or nullopt if there is none.
std::optional<SentScore> FindCurrentScore() {
    const bool isSeasonOpen = RankedSeason::IsRunning() && !RankedSeason::HasSeasonChanged();
    const bool hasScore = isSeasonOpen && Save::Tournament.HasRank();
    if (!hasScore) return std::nullopt;
    return SentScore{
        .SignInId = Secrets::GetAccountToken(), .SeasonStart = seasonTimes->Start, .Score = Save::Tournament.Point};
}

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

// Whether a time is impossibly far in the future.
bool IsImplausible(DateTime time) {
    DateTime plausibleTime = time;
    UnbiasedTime::ClampFutureTime({plausibleTime});  // changes the variable if it is implausible
    return plausibleTime != time;
}

// Whether the player has joined a season after `currentSeasonStart` by changing the clock, and has to wait until that
// season starts. Returns false if that season is impossibly far in the future.
bool HasJoinedSeasonAfter(const std::string& currentSeasonStart) {
    const std::string& joinedSeasonStart = Save::General.season;
    DateTime joinedStart;
    if (joinedSeasonStart <= currentSeasonStart || !FromText(joinedSeasonStart, joinedStart)) return false;
    return !IsImplausible(joinedStart);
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

bool RankedSeason::HasSeasonChanged() {
    const std::string& joinedSeasonStart = Save::General.season;
    if (!seasonTimes || joinedSeasonStart.empty()) return false;
    // A change back to an earlier season does not count, because the player could get that season's rewards twice.
    const bool isServerSeasonLater = seasonTimes->Start > joinedSeasonStart;
    return isServerSeasonLater;
}

void RankedSeason::JoinCurrentSeason() {
    if (!seasonTimes || HasJoinedSeasonAfter(seasonTimes->Start)) return;
    Save::General.season = seasonTimes->Start;
    Save::MarkRecordsChanged();
}

Task<> RankedSeason::UploadScore() {
    const bool isSignedIn = co_await Account::EnsureSignedIn();
    if (!isSignedIn || Account::HasProgressOfAnotherPlayer()) co_return;
    const std::optional<SentScore> score = FindCurrentScore();
    const bool isAlreadySent = score == lastSentScore;
    if (!score || isAlreadySent) co_return;
    try {
        UpdateArenaScoreResponse response = co_await Execute(UpdateArenaScoreCommand{
            .UserId = Account::GetId(), .Score = score->Score, .StartTime = score->SeasonStart});
        if (response.IsSucceeded()) lastSentScore = *score;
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
