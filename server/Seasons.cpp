// The arena's seasons, and the score of each player. Leaderboard.cpp calculates the ranks.
#include "server/Seasons.h"

#include "server/ServerDatabase.h"

namespace {
// The inner query picks at most LIMIT rows by their key, because SQLite by default accepts no
// LIMIT in the DELETE itself.
const char* const DeleteScoresQuery = R"(DELETE FROM scores WHERE (Season, Account) IN
    (SELECT Season, Account FROM scores WHERE Season < ? LIMIT ?))";
const char* const DeletePlayerCountsQuery = R"(DELETE FROM crowds WHERE (Season, Width, Step) IN
    (SELECT Season, Width, Step FROM crowds WHERE Season < ? LIMIT ?))";
}  // namespace

Value Seasons::ReadSeasonTimes(const ApiCall& call) {
    const DateTime seasonStart = GetSeasonStart(call.Now);
    const DateTime seasonEnd = seasonStart + settings.SeasonDuration;
    return Value::Map{
        {"NowTime", call.Now.ToString()}, {"StartTime", seasonStart.ToString()}, {"EndTime", seasonEnd.ToString()}};
}

int64_t Seasons::ReadScore(const ApiCall& call) const {
    if (!call.HasMember("Score")) return 0;
    // A value that is not an integer is rejected like one outside the range. Both 0 and the
    // highest score are allowed.
    const std::optional<int64_t> score = call.Body.FindMember("Score")->ToInteger();
    const bool isPossible = score && *score >= 0 && *score <= settings.HighestScore;
    if (!isPossible) throw ApiError{HttpStatus::BadRequest};
    return *score;
}

Value Seasons::StoreScore(const ApiCall& call) {
    const int64_t score = ReadScore(call);
    const DateTime seasonStart = GetSeasonStart(call.Now);
    // The request must repeat the exact text that ReadSeasonTimes() returned as StartTime. A score
    // that arrives after its season has ended is thus rejected instead of counting for the new
    // one.
    const bool isCurrentSeason = call.GetText("StartTime") == seasonStart.ToString();
    if (!isCurrentSeason) throw ApiError{HttpStatus::Conflict};
    // Keep an unchanged score, because the time at which it was reached determines the rank.
    const bool isUnchanged = HasRow(database, "SELECT 1 FROM scores WHERE Season = ? AND Account = ? AND Score = ?",
                                    {seasonStart.Ticks, call.Account, score});
    if (isUnchanged) return Value::Map();
    // The old score is not lost if the insertion fails, because Server::RunInTransaction() commits
    // only after this method has returned.
    database.Query("DELETE FROM scores WHERE Season = ? AND Account = ?", {seasonStart.Ticks, call.Account});
    database.Query("INSERT INTO scores VALUES (?, ?, ?, ?)", {seasonStart.Ticks, call.Account, score, call.Now.Ticks});
    return Value::Map();
}

void Seasons::DeleteOldScores(DateTime now) {
    constexpr int maxRowsPerCall = 200;  // other requests wait in the meantime
    // Keep the previous season too, because the clock may be wrong.
    const DateTime previousSeasonStart = GetSeasonStart(now) - settings.SeasonDuration;
    // The comparison is strict, so the previous season's own rows stay. Each of the two statements
    // has its own limit, and rows beyond it remain for later calls.
    database.Query(DeleteScoresQuery, {previousSeasonStart.Ticks, maxRowsPerCall});
    database.Query(DeletePlayerCountsQuery, {previousSeasonStart.Ticks, maxRowsPerCall});
}

// Example with seasons of 100 ticks, the first at 1000: at 1250, 250 % 100 leaves 50 elapsed
// ticks, so the season started at 1200. At 930, -70 % 100 is -70 in C++, which becomes 30, so the
// start is 900. Without this correction, the result would be 1000, which is later than the given
// time.
DateTime Seasons::GetSeasonStart(DateTime time) const {
    const int64_t seasonTicks = settings.SeasonDuration.Ticks;
    int64_t elapsedTicks = (time - settings.FirstSeason).Ticks % seasonTicks;
    const bool isBeforeFirstSeason = elapsedTicks < 0;
    if (isBeforeFirstSeason) elapsedTicks += seasonTicks;
    return time - TimeSpan{elapsedTicks};
}
