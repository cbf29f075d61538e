// Uploads the player's score in the arena's season, and fetches the leaderboard.
#include "engine/base/Log.h"
#include "save/events/Tournament.h"
#include "services/account/Account.h"
#include "services/account/Commands.h"
#include "services/account/RankedSeason.h"
#include "services/account/Secrets.h"

namespace {
struct SentScore {
    std::string AccountToken;  // changes at each sign-in
    std::string SeasonStart;
    int Score = 0;
    bool operator==(const SentScore&) const = default;
};
// The last score that the server has accepted. After each new sign-in, the game sends the score again, because the
// server may have deleted it.
SentScore lastSentScore;

// Returns the player's score in the current season, or nullopt if there is none.
std::optional<SentScore> FindCurrentScore() {
    const bool isSeasonOpen = RankedSeason::IsRunning() && !RankedSeason::HasSeasonChanged();
    const bool hasScore = isSeasonOpen && Save::Tournament.HasRank();
    if (!hasScore) return std::nullopt;
    return SentScore{.AccountToken = Secrets::GetAccountToken(),
                     .SeasonStart = RankedSeason::GetSeasonStart(),
                     .Score = Save::Tournament.Point};
}
}  // namespace

Task<> RankedSeason::UploadScore() {
    const bool isSignedIn = co_await Account::EnsureSignedIn();
    if (!isSignedIn || Account::HasProgressOfAnotherPlayer()) co_return;
    const std::optional<SentScore> score = FindCurrentScore();
    const bool isAlreadySent = score == lastSentScore;
    if (!score || isAlreadySent) co_return;
    try {
        const UpdateArenaScoreResponse response = co_await Execute(UpdateArenaScoreCommand{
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
    } catch (const std::exception& exception) {
        Log(std::string("[Leaderboard] ") + exception.what());
    }
    co_return std::nullopt;
}
