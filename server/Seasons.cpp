// The arena's seasons, with the scores of all players. Computing a rank takes the same time for any number of
// players, because the table `crowds` contains how many players have each score. Triggers in ServerDatabase.cpp update
// this table when a score is added or deleted.
#include "server/Seasons.h"

#include "server/ServerDatabase.h"

namespace {
constexpr int MaxEntries = 100;

const char* const DeleteScoresQuery = R"(DELETE FROM scores WHERE (Season, Account) IN
    (SELECT Season, Account FROM scores WHERE Season < ? LIMIT ?))";
const char* const DeletePlayerCountsQuery = R"(DELETE FROM crowds WHERE (Season, Width, Step) IN
    (SELECT Season, Width, Step FROM crowds WHERE Season < ? LIMIT ?))";

int64_t GetScore(const Value& row) { return row.FindMember("Score")->ToInteger().value_or(0); }
}  // namespace

Value Seasons::ReadSeasonTimes(const ApiCall& call) {
    const DateTime seasonStart = GetSeasonStart(call.Now);
    const DateTime seasonEnd = seasonStart + settings.SeasonDuration;
    return Value::Map{
        {"NowTime", call.Now.ToString()}, {"StartTime", seasonStart.ToString()}, {"EndTime", seasonEnd.ToString()}};
}

int64_t Seasons::ReadScore(const ApiCall& call) const {
    if (!call.HasMember("Score")) return 0;
    const std::optional<int64_t> score = call.Body.FindMember("Score")->ToInteger();
    const bool isPossible = score && *score >= 0 && *score <= settings.HighestScore;
    if (!isPossible) throw ApiError{HttpStatus::BadRequest};
    return *score;
}

Value Seasons::StoreScore(const ApiCall& call) {
    const int64_t score = ReadScore(call);
    const DateTime seasonStart = GetSeasonStart(call.Now);
    const bool isCurrentSeason = call.GetText("StartTime") == seasonStart.ToString();
    if (!isCurrentSeason) throw ApiError{HttpStatus::Conflict};
    // Keep an unchanged score, because the time at which it was reached determines the rank.
    const bool isUnchanged = HasRow(database, "SELECT 1 FROM scores WHERE Season = ? AND Account = ? AND Score = ?",
                                    {seasonStart.Ticks, call.Account, score});
    if (isUnchanged) return Value::Map();
    database.Query("DELETE FROM scores WHERE Season = ? AND Account = ?", {seasonStart.Ticks, call.Account});
    database.Query("INSERT INTO scores VALUES (?, ?, ?, ?)", {seasonStart.Ticks, call.Account, score, call.Now.Ticks});
    return Value::Map();
}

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

int64_t Seasons::CountBetterScores(DateTime seasonStart, int64_t score) {
    // Example: to count the scores above 2300, add up the players with scores from 2301 to 2999 (rows with `Width` 1),
    // and the players in the ranges from 3000 to 3999, 4000 to 4999 and so on (rows with `Width` 1000).
    const int64_t range = score / 1000;
    const int64_t nextRangeStart = (range + 1) * 1000;
    const Value result = database.QueryFirst(R"(SELECT IFNULL(SUM(Players), 0) AS Players FROM (
        SELECT Players FROM crowds WHERE Season = ?1 AND Width = 1 AND Step > ?2 AND Step < ?3 UNION ALL
        SELECT Players FROM crowds WHERE Season = ?1 AND Width = 1000 AND Step > ?4))",
                                             {seasonStart.Ticks, score, nextRangeStart, range});
    return result.FindMember("Players")->ToInteger().value_or(0);
}

void Seasons::DeleteOldScores(DateTime now) {
    constexpr int maxRowsPerCall = 200;  // other requests wait in the meantime
    // Keep the previous season too, because the clock may be wrong.
    const DateTime previousSeasonStart = GetSeasonStart(now) - settings.SeasonDuration;
    database.Query(DeleteScoresQuery, {previousSeasonStart.Ticks, maxRowsPerCall});
    database.Query(DeletePlayerCountsQuery, {previousSeasonStart.Ticks, maxRowsPerCall});
}

DateTime Seasons::GetSeasonStart(DateTime time) const {
    const int64_t seasonTicks = settings.SeasonDuration.Ticks;
    int64_t elapsedTicks = (time - settings.FirstSeason).Ticks % seasonTicks;
    const bool isBeforeFirstSeason = elapsedTicks < 0;
    if (isBeforeFirstSeason) elapsedTicks += seasonTicks;
    return time - TimeSpan{elapsedTicks};
}
