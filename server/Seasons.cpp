#include "server/Seasons.h"

namespace {
constexpr int MostTops = 100;

int64_t ScoreIn(const Value& row) {
    int64_t score = 0;
    row.Find("Score")->ToInteger(score);
    return score;
}
}  // namespace

Value Seasons::ReadTime(const ApiCall& call) {
    DateTime season = GetSeasonStart(call.Now);
    return Value::Map{{"NowTime", call.Now.ToString()},
                      {"StartTime", season.ToString()},
                      {"EndTime", (season + settings.Season).ToString()}};
}

Value Seasons::PostScore(const ApiCall& call) {
    int64_t score = 0;
    if (call.HasMember("Score") && !call.Body.Find("Score")->ToInteger(score)) throw ApiError{HttpStatus::BadRequest};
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
    bool isOfThisSecond =
        board.Season == season && call.Now >= board.At && call.Now < board.At + TimeSpan::FromSeconds(1);
    if (!isOfThisSecond || !board.IsUpToDateWith(own)) board = {season, call.Now, ReadBestScores(season)};

    Value::List tops = board.Tops;
    if (own.IsNull() || board.FindEntry(call.Account)) return tops;
    own.Set("Rank", std::max<int64_t>(MostTops, CountBetterScores(season, ScoreIn(own))) + 1);
    tops.push_back(own);
    return tops;
}

Value::List Seasons::ReadBestScores(DateTime season) {
    Value::List best = database.Query(R"(SELECT Id, Name, Avatar, Score FROM scores JOIN accounts ON Id = Account
        WHERE Season = ? ORDER BY Score DESC, ReachedAt, Account LIMIT ?)",
                                      {season.Ticks, MostTops});
    for (size_t i = 0; i < best.size(); i++) best[i].Set("Rank", int(i) + 1);
    return best;
}

const Value* Seasons::Leaderboard::FindEntry(const std::string& account) const {
    auto his = std::ranges::find_if(Tops, [&](const Value& top) { return *top.Find("Id") == account; });
    return his == Tops.end() ? nullptr : &*his;
}

bool Seasons::Leaderboard::IsUpToDateWith(const Value& own) const {
    if (own.IsNull()) return true;
    if (const Value* place = FindEntry(*own.Find("Id")->AsText())) return ScoreIn(*place) == ScoreIn(own);
    return Tops.size() == MostTops && ScoreIn(own) <= ScoreIn(Tops.back());
}

int64_t Seasons::CountBetterScores(DateTime season, int64_t score) {
    // All thousands above his own, and within that each score above his.
    Value ahead = database.QueryFirst(R"(SELECT IFNULL(SUM(Players), 0) AS Players FROM (
        SELECT Players FROM crowds WHERE Season = ?1 AND Width = 1000 AND Step > ?2 / 1000 UNION ALL
        SELECT Players FROM crowds WHERE Season = ?1 AND Width = 1 AND Step > ?2 AND Step < (?2 / 1000 + 1) * 1000))",
                                      {season.Ticks, score});
    int64_t players = 0;
    ahead.Find("Players")->ToInteger(players);
    return players;
}

void Seasons::DeleteOldScores(DateTime now) {
    constexpr int AtATime = 200;
    DateTime last = GetSeasonStart(now) - settings.Season;  // it stays, as the clock may be wrong
    database.Query(R"(DELETE FROM scores WHERE (Season, Account) IN
        (SELECT Season, Account FROM scores WHERE Season < ? LIMIT ?))",
                   {last.Ticks, AtATime});
    database.Query(R"(DELETE FROM crowds WHERE (Season, Width, Step) IN
        (SELECT Season, Width, Step FROM crowds WHERE Season < ? LIMIT ?))",
                   {last.Ticks, AtATime});
}

DateTime Seasons::GetSeasonStart(DateTime time) const {
    int64_t length = settings.Season.Ticks, since = (time - settings.FirstSeason).Ticks % length;
    bool isBeforeFirst = since < 0;
    return time - TimeSpan{isBeforeFirst ? since + length : since};
}
