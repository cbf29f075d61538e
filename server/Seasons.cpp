#include "server/Seasons.h"

namespace {
constexpr int MostTops = 100;

int64_t ScoreIn(const Value& row) {
    int64_t score = 0;
    row.Find("Score")->ToInteger(score);
    return score;
}
}  // namespace

DateTime Seasons::StartOf(int64_t season) const { return settings.FirstSeason + settings.Season * season; }

Value Seasons::ReadTime(const Call& call) {
    int64_t season = SeasonAt(call.Now);
    return Value::Map{
        {"NowTime", call.Now.Text()}, {"StartTime", StartOf(season).Text()}, {"EndTime", StartOf(season + 1).Text()}};
}

Value Seasons::PostScore(const Call& call) {
    int64_t score = 0, season = SeasonAt(call.Now);
    if (call.Has("Score") && !call.Body.Find("Score")->ToInteger(score)) throw Refusal{Status::BadRequest};
    if (score < 0 || score > settings.HighestScore) throw Refusal{Status::BadRequest};
    if (call.Text("StartTime") != StartOf(season).Text()) throw Refusal{Status::Conflict};
    database.Run("DELETE FROM scores WHERE Season = ? AND Account = ? AND Score != ?", {season, call.Account, score});
    database.Run("INSERT INTO scores VALUES (?, ?, ?, ?) ON CONFLICT DO NOTHING",
                 {season, call.Account, score, call.Now.Ticks});
    return Value::Map();
}

Value Seasons::ReadTops(const Call& call) {
    int64_t season = SeasonAt(call.Now);
    Value own = database.First(R"(SELECT Id, Name, Avatar, Score FROM scores JOIN accounts ON Id = Account
        WHERE Season = ? AND Id = ?)",
                               {season, call.Account});
    bool isOfThisSecond =
        board.Season == season && call.Now >= board.At && call.Now < board.At + TimeSpan::FromSeconds(1);
    if (!isOfThisSecond || !board.AgreesWith(own)) board = {season, call.Now, ReadBest(season)};

    Value::List tops = board.Tops;
    if (own.IsNull() || board.PlaceOf(call.Account)) return tops;
    own.Set("Rank", std::max<int64_t>(MostTops, CountAhead(season, ScoreIn(own))) + 1);
    tops.push_back(own);
    return tops;
}

Value::List Seasons::ReadBest(int64_t season) {
    Value::List best = database.Run(R"(SELECT Id, Name, Avatar, Score FROM scores JOIN accounts ON Id = Account
        WHERE Season = ? ORDER BY Score DESC, ReachedAt, Account LIMIT ?)",
                                    {season, MostTops});
    for (size_t i = 0; i < best.size(); i++) best[i].Set("Rank", int(i) + 1);
    return best;
}

const Value* Seasons::Board::PlaceOf(const std::string& account) const {
    auto his = std::ranges::find_if(Tops, [&](const Value& top) { return *top.Find("Id") == account; });
    return his == Tops.end() ? nullptr : &*his;
}

bool Seasons::Board::AgreesWith(const Value& own) const {
    if (own.IsNull()) return true;
    if (const Value* place = PlaceOf(*own.Find("Id")->AsText())) return ScoreIn(*place) == ScoreIn(own);
    return Tops.size() == MostTops && ScoreIn(own) <= ScoreIn(Tops.back());
}

int64_t Seasons::CountAhead(int64_t season, int64_t score) {
    // All thousands above his own, and within that each score above his.
    Value ahead = database.First(R"(SELECT IFNULL(SUM(Players), 0) AS Players FROM (
        SELECT Players FROM crowds WHERE Season = ?1 AND Width = 1000 AND Step > ?2 / 1000 UNION ALL
        SELECT Players FROM crowds WHERE Season = ?1 AND Width = 1 AND Step > ?2 AND Step < (?2 / 1000 + 1) * 1000))",
                                 {season, score});
    int64_t players = 0;
    ahead.Find("Players")->ToInteger(players);
    return players;
}

void Seasons::ForgetPast(DateTime now) {
    constexpr int AtATime = 200;
    int64_t last = SeasonAt(now) - 1;  // it stays, as the clock may be wrong
    database.Run(R"(DELETE FROM scores WHERE (Season, Account) IN
        (SELECT Season, Account FROM scores WHERE Season < ? LIMIT ?))",
                 {last, AtATime});
    database.Run(R"(DELETE FROM crowds WHERE (Season, Width, Step) IN
        (SELECT Season, Width, Step FROM crowds WHERE Season < ? LIMIT ?))",
                 {last, AtATime});
}

int64_t Seasons::SeasonAt(DateTime time) const {
    int64_t since = (time - settings.FirstSeason).Ticks, length = settings.Season.Ticks;
    bool roundedUp = since % length < 0;  // before the first season
    return since / length - roundedUp;
}
