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
std::optional<SeasonTimes> times;
// If the device's clock was wrong, the season times of the built-in server are wrong too, so discard them.
const Subscription timeCorrectedListener = On::TimeCorrected.Listen([] {
    if (UsesBuiltInServer()) times.reset();
});

// The score that the server last accepted, and the token that was used. After a sign-in with a new token, the score is
// sent again, because the server may have deleted it.
struct PostedScore {
    std::string Token, Season;
    int Points = 0;
    bool operator==(const PostedScore&) const = default;
};
PostedScore lastPosted;

std::optional<SeasonTimes> ParseTimes(const ReadArenaTimeResponse& response) {
    DateTime now, start, end;
    bool isComplete =
        FromText(response.NowTime, now) && FromText(response.StartTime, start) && FromText(response.EndTime, end);
    if (!isComplete || end < now) return {};
    return SeasonTimes{response.StartTime, end - now, Clock::GetDeviceUptime()};
}

// Whether the player has joined a later season by changing the clock, and has to wait until that season starts. Returns
// false if that season is impossibly far in the future.
bool HasJoinedLaterSeason() {
    DateTime joined;
    if (Save::General.season <= times->Start || !FromText(Save::General.season, joined)) return false;
    DateTime limited = joined;
    UnbiasedTime::ClampFutureTime({limited});
    return limited == joined;
}
}  // namespace

bool RankedSeason::HasServerConnection() {
    // Only addresses on this device can start with "http://".
    bool isOnThisMachine = UsesBuiltInServer() || GetServerAddress().starts_with("http://");
    return isOnThisMachine || Network::IsReachable();
}

Task<bool> RankedSeason::FetchSeasonTimes() {
    constexpr double maxResponseAge = 5;  // seconds
    std::optional<SeasonTimes> fetched;
    try {
        ReadArenaTimeResponse response;
        do {
            response = co_await CallServer(ReadArenaTimeRequest{});
        } while (response.Age > maxResponseAge);  // the game was in the background during the request
        fetched = ParseTimes(response);
    } catch (const std::exception& e) {
        Log(std::string("[Season] ") + e.what());
    }
    if (fetched) times = fetched;
    co_return fetched.has_value();
}

std::optional<TimeSpan> RankedSeason::GetTimeLeft() {
    if (!times) return {};
    return times->TimeLeft - TimeSpan::FromSeconds(std::floor(Clock::GetDeviceUptime() - times->FetchedAt));
}

bool RankedSeason::IsRunning() { return times && *GetTimeLeft() >= TimeSpan{}; }

// Returns false if the server's season is earlier than the player's. Otherwise, the player could get the rewards of a
// season twice. Start times can be compared as text.
bool RankedSeason::HasSeasonChanged() {
    return times && !Save::General.season.empty() && Save::General.season < times->Start;
}

void RankedSeason::JoinCurrentSeason() {
    if (!times || HasJoinedLaterSeason()) return;
    Save::General.season = times->Start;
    Save::MarkRecordsChanged();
}

Task<> RankedSeason::UploadScore() {
    if (!co_await Account::EnsureSignedIn() || Account::HasProgressOfAnotherPlayer()) co_return;
    if (!IsRunning() || HasSeasonChanged() || Save::Tournament.IsNoRank()) co_return;
    // Copied, because the season, the points or the account can change before the response arrives.
    const PostedScore score{Secrets::GetAccountToken(), times->Start, Save::Tournament.Point};
    if (score == lastPosted) co_return;
    try {
        auto response = co_await Execute(UpdateArenaScoreCommand{Account::GetId(), score.Points, score.Season});
        if (response.IsSucceeded()) lastPosted = score;
    } catch (const std::exception& e) {
        Log(std::string("[Season] ") + e.what());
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
