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
struct Times {
    std::string Start;  // as the server writes it; a season is known by this
    TimeSpan Left;
    double FetchedAt = 0;  // the device's uptime
};
std::optional<Times> times;
// The game's own server went by the same wrong clock.
const Subscription corrected = On::TimeCorrected.Listen([] {
    if (UsesBuiltInServer()) times.reset();
});

// The points that the server has taken last. It forgets those of an account that no device is in any more; who comes
// back to one has another token.
struct Standing {
    std::string Token, Season;
    int Points = 0;
    bool operator==(const Standing&) const = default;
};
Standing posted;

std::optional<Times> Read(const ReadArenaTimeResponse& answer) {
    DateTime now, start, end;
    bool isWhole = FromText(answer.NowTime, now) && FromText(answer.StartTime, start) && FromText(answer.EndTime, end);
    if (!isWhole || end < now) return {};
    return Times{answer.StartTime, end - now, Clock::GetUptime()};
}

// He has come to a later season by turning the clock, and stays in it until it is there. A clock that was wrong from
// the very beginning may have named one that he would wait for in vain.
bool IsAhead() {
    DateTime joined;
    if (Save::General.season <= times->Start || !FromText(Save::General.season, joined)) return false;
    DateTime possible = joined;
    UnbiasedTime::LimitToPossible({possible});
    return possible == joined;
}
}  // namespace

bool RankedSeason::IsReachable() {
    bool isOnThisMachine = UsesBuiltInServer() || GetServerAddress().starts_with("http://");  // that leads nowhere else
    return isOnThisMachine || Network::IsReachable();
}

Task<bool> RankedSeason::FetchTimes() {
    constexpr double stale = 5;  // seconds
    std::optional<Times> told;
    try {
        ReadArenaTimeResponse answer;
        do answer = co_await CallServer(ReadArenaTimeRequest{});
        while (answer.Age > stale);  // the game was in the background
        told = Read(answer);
    } catch (const std::exception& e) {
        Log(std::string("[Season] ") + e.what());
    }
    if (told) times = told;
    co_return told.has_value();
}

std::optional<TimeSpan> RankedSeason::GetTimeLeft() {
    if (!times) return {};
    return times->Left - TimeSpan::FromSeconds(std::floor(Clock::GetUptime() - times->FetchedAt));
}

bool RankedSeason::IsRunning() { return times && *GetTimeLeft() >= TimeSpan{}; }

// Only forwards, or one that has ended by a clock that was ahead would be paid twice. Starts sort as texts.
bool RankedSeason::HasSeasonChanged() {
    return times && !Save::General.season.empty() && Save::General.season < times->Start;
}

void RankedSeason::JoinCurrentSeason() {
    if (!times || IsAhead()) return;
    Save::General.season = times->Start;
    Save::MarkChanged();
}

Task<> RankedSeason::PostScore() {
    if (!co_await Account::EnsureSignedIn() || Account::HasProgressOfAnotherPlayer()) co_return;
    if (!IsRunning() || HasSeasonChanged() || Save::Tournament.IsNoRank()) co_return;
    // The next season may begin before the answer comes, he may win more points, or go to another account.
    const Standing standing{Secrets::GetToken(), times->Start, Save::Tournament.Point};
    if (standing == posted) co_return;
    try {
        auto answer = co_await Execute(UpdateArenaScoreCommand{Account::GetId(), standing.Points, standing.Season});
        if (answer.IsSucceeded()) posted = standing;
    } catch (const std::exception& e) {
        Log(std::string("[Season] ") + e.what());
    }
}

Task<std::optional<std::vector<ArenaRankModel>>> RankedSeason::FetchLeaderboard() {
    try {
        auto answer = co_await CallServer(ReadArenaLeaderboardRequest{});
        if (answer.IsParsed()) co_return answer.Tops;
    } catch (const std::exception& e) {
        Log(std::string("[Leaderboard] ") + e.what());
    }
    co_return std::nullopt;
}
