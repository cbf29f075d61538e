// The ranks of the players in the arena's current season. Computing a rank takes the same time for any number of
// players, because the table `crowds` contains how many players have each score. Triggers in ServerTables.cpp update
// this table when a score is added or deleted.
#include <limits>

#include "server/ScoreRanges.h"
#include "server/Seasons.h"

namespace {
constexpr int MaxEntries = 100;

int64_t GetScore(const Value& row) { return row.FindMember("Score")->ToInteger().value_or(0); }
}  // namespace

Value Seasons::ReadEntry(DateTime seasonStart, const std::string& accountId) {
    return database.QueryFirst(R"(SELECT Id, Name, Avatar, Score FROM scores JOIN accounts ON Id = Account
        WHERE Season = ? AND Id = ?)",
                               {seasonStart.Ticks, accountId});
}

Value Seasons::ReadLeaderboard(const ApiCall& call) {
    const DateTime seasonStart = GetSeasonStart(call.Now);
    const Value callerEntry = ReadEntry(seasonStart, call.Account);
    UpdateCachedLeaderboard(seasonStart, call.Now, callerEntry);
    Value::List entries = leaderboard.Entries;
    const bool hasScore = !callerEntry.IsNull();
    const bool isListed = leaderboard.FindEntry(call.Account) != nullptr;
    if (hasScore && !isListed) entries.push_back(AddRankOfUnlistedPlayer(seasonStart, callerEntry));
    return entries;
}

void Seasons::UpdateCachedLeaderboard(DateTime seasonStart, DateTime now, const Value& callerEntry) {
    const bool isUpToDate = leaderboard.IsUpToDate(seasonStart, now) && leaderboard.ContainsLatestScore(callerEntry);
    if (!isUpToDate) leaderboard = {seasonStart, now, ReadBestScores(seasonStart)};
}

Value Seasons::AddRankOfUnlistedPlayer(DateTime seasonStart, Value playerEntry) {
    constexpr int64_t listedPlayers = MaxEntries;  // they rank higher, even if they have the same score
    const int64_t betterPlayers = CountBetterScores(seasonStart, GetScore(playerEntry));
    const int64_t higherRankedPlayers = std::max(listedPlayers, betterPlayers);
    playerEntry.SetMember("Rank", higherRankedPlayers + 1);
    return playerEntry;
}

Value::List Seasons::ReadBestScores(DateTime seasonStart) {
    Value::List entries = database.Query(R"(SELECT Id, Name, Avatar, Score FROM scores JOIN accounts ON Id = Account
        WHERE Season = ? ORDER BY Score DESC, ReachedAt, Account LIMIT ?)",
                                         {seasonStart.Ticks, MaxEntries});
    for (size_t i = 0; i < entries.size(); i++) entries[i].SetMember("Rank", int(i) + 1);
    return entries;
}

bool Seasons::Leaderboard::IsUpToDate(DateTime seasonStart, DateTime now) const {
    constexpr TimeSpan maxAge = TimeSpan::FromSeconds(1);
    return Season == seasonStart && now >= UpdatedAt && now < UpdatedAt + maxAge;
}

const Value* Seasons::Leaderboard::FindEntry(const std::string& accountId) const {
    for (const Value& entry : Entries)
        if (*entry.FindMember("Id") == accountId) return &entry;
    return nullptr;
}

bool Seasons::Leaderboard::ContainsLatestScore(const Value& playerEntry) const {
    const bool hasScore = !playerEntry.IsNull();
    if (!hasScore) return true;
    const Value* cachedEntry = FindEntry(*playerEntry.FindMember("Id")->AsText());
    if (cachedEntry) return GetScore(*cachedEntry) == GetScore(playerEntry);
    // The player is not in the list. This is correct if the list is full and the score is too low for it.
    return Entries.size() == MaxEntries && GetScore(playerEntry) <= GetScore(Entries.back());
}

// Example: to count the scores above 2300, adds up the players with each score from 2301 to 2999, and the players in
// the ranges from 3000 to 3999, 4000 to 4999 and so on.
int64_t Seasons::CountBetterScores(DateTime seasonStart, int64_t score) {
    constexpr int64_t singleScore = 1, noLimit = std::numeric_limits<int64_t>::max();
    const int64_t range = score / ScoreRangeWidth;
    const int64_t lastScoreInRange = (range + 1) * ScoreRangeWidth - 1;
    return CountPlayers(seasonStart, singleScore, score + 1, lastScoreInRange) +
           CountPlayers(seasonStart, ScoreRangeWidth, range + 1, noLimit);
}

int64_t Seasons::CountPlayers(DateTime seasonStart, int64_t rangeWidth, int64_t firstRange, int64_t lastRange) {
    const Value result = database.QueryFirst(R"(SELECT IFNULL(SUM(Players), 0) AS Players FROM crowds
        WHERE Season = ? AND Width = ? AND Step BETWEEN ? AND ?)",
                                             {seasonStart.Ticks, rangeWidth, firstRange, lastRange});
    return result.FindMember("Players")->ToInteger().value_or(0);
}
