#include "server/Seasons.h"

namespace {
constexpr int MaxEntries = 100;

int64_t GetScore(const Value& row) {
    int64_t score = 0;
    row.FindMember("Score")->ToInteger(score);
    return score;
}
}  // namespace

Value Seasons::ReadSeasonTimes(const ApiCall& call) {
    DateTime season = GetSeasonStart(call.Now);
    return Value::Map{{"NowTime", call.Now.ToString()},
                      {"StartTime", season.ToString()},
                      {"EndTime", (season + settings.Season).ToString()}};
}

Value Seasons::StoreScore(const ApiCall& call) {
    int64_t score = 0;
    if (call.HasMember("Score") && !call.Body.FindMember("Score")->ToInteger(score))
        throw ApiError{HttpStatus::BadRequest};
    if (score < 0 || score > settings.HighestScore) throw ApiError{HttpStatus::BadRequest};
    DateTime season = GetSeasonStart(call.Now);
    if (call.GetText("StartTime") != season.ToString()) throw ApiError{HttpStatus::Conflict};
    database.Query("DELETE FROM scores WHERE Season = ? AND Account = ? AND Score != ?",
                   {season.Ticks, call.Account, score});
    database.Query("INSERT INTO scores VALUES (?, ?, ?, ?) ON CONFLICT DO NOTHING",
                   {season.Ticks, call.Account, score, call.Now.Ticks});
    return Value::Map();
}

Value Seasons::ReadLeaderboard(const ApiCall& call) {
    DateTime season = GetSeasonStart(call.Now);
    Value own = database.QueryFirst(R"(SELECT Id, Name, Avatar, Score FROM scores JOIN accounts ON Id = Account
        WHERE Season = ? AND Id = ?)",
                                    {season.Ticks, call.Account});
    bool isRecent = leaderboard.Season == season && call.Now >= leaderboard.UpdatedAt &&
                    call.Now < leaderboard.UpdatedAt + TimeSpan::FromSeconds(1);
    if (!isRecent || !leaderboard.ContainsLatestScore(own)) leaderboard = {season, call.Now, ReadBestScores(season)};

    Value::List entries = leaderboard.Entries;
    if (own.IsNull() || leaderboard.FindEntry(call.Account)) return entries;
    own.SetMember("Rank", std::max<int64_t>(MaxEntries, CountBetterScores(season, GetScore(own))) + 1);
    entries.push_back(own);
    return entries;
}

Value::List Seasons::ReadBestScores(DateTime seasonStart) {
    Value::List best = database.Query(R"(SELECT Id, Name, Avatar, Score FROM scores JOIN accounts ON Id = Account
        WHERE Season = ? ORDER BY Score DESC, ReachedAt, Account LIMIT ?)",
                                      {seasonStart.Ticks, MaxEntries});
    for (size_t i = 0; i < best.size(); i++) best[i].SetMember("Rank", int(i) + 1);
    return best;
}

const Value* Seasons::Leaderboard::FindEntry(const std::string& accountId) const {
    auto found =
        std::ranges::find_if(Entries, [&](const Value& entry) { return *entry.FindMember("Id") == accountId; });
    return found == Entries.end() ? nullptr : &*found;
}

bool Seasons::Leaderboard::ContainsLatestScore(const Value& playerEntry) const {
    if (playerEntry.IsNull()) return true;
    if (const Value* entry = FindEntry(*playerEntry.FindMember("Id")->AsText()))
        return GetScore(*entry) == GetScore(playerEntry);
    return Entries.size() == MaxEntries && GetScore(playerEntry) <= GetScore(Entries.back());
}

int64_t Seasons::CountBetterScores(DateTime seasonStart, int64_t score) {
    // Counts the players in higher ranges of 1,000 scores, and then the players with better scores in the same range.
    Value better = database.QueryFirst(R"(SELECT IFNULL(SUM(Players), 0) AS Players FROM (
        SELECT Players FROM crowds WHERE Season = ?1 AND Width = 1000 AND Step > ?2 / 1000 UNION ALL
        SELECT Players FROM crowds WHERE Season = ?1 AND Width = 1 AND Step > ?2 AND Step < (?2 / 1000 + 1) * 1000))",
                                       {seasonStart.Ticks, score});
    int64_t players = 0;
    better.FindMember("Players")->ToInteger(players);
    return players;
}

void Seasons::DeleteOldScores(DateTime now) {
    constexpr int BatchSize = 200;
    // Keeps the previous season too, because the clock may be wrong.
    DateTime oldestKept = GetSeasonStart(now) - settings.Season;
    database.Query(R"(DELETE FROM scores WHERE (Season, Account) IN
        (SELECT Season, Account FROM scores WHERE Season < ? LIMIT ?))",
                   {oldestKept.Ticks, BatchSize});
    database.Query(R"(DELETE FROM crowds WHERE (Season, Width, Step) IN
        (SELECT Season, Width, Step FROM crowds WHERE Season < ? LIMIT ?))",
                   {oldestKept.Ticks, BatchSize});
}

DateTime Seasons::GetSeasonStart(DateTime time) const {
    int64_t length = settings.Season.Ticks, elapsed = (time - settings.FirstSeason).Ticks % length;
    bool isBeforeFirst = elapsed < 0;
    return time - TimeSpan{isBeforeFirst ? elapsed + length : elapsed};
}
