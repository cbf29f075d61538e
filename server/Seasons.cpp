#include "server/Seasons.h"

namespace {
constexpr int Tops = 100;
}

Value Seasons::ReadTime(const Call& call) {
    DateTime start = settings.FirstSeason + settings.Season * SeasonAt(call.Now);
    DateTime end = start + settings.Season;
    return Value::Map{{"NowTime", call.Now.Text()}, {"StartTime", start.Text()}, {"EndTime", end.Text()}};
}

Value Seasons::PostScore(const Call& call) {
    int64_t score = 0;
    if (call.Has("Score") && !call.Body.Find("Score")->ToInteger(score)) throw Refusal{Status::BadRequest};
    if (score < 0 || score > settings.HighestScore) throw Refusal{Status::BadRequest};
    database.Run(R"(INSERT INTO scores VALUES (?1, ?2, ?3, ?4)
        ON CONFLICT (Season, Account) DO UPDATE SET Score = ?3, ReachedAt = ?4 WHERE Score != ?3)",
                 {SeasonAt(call.Now), call.Account, score, call.Now.Ticks});
    return Value::Map();
}

Value Seasons::ReadTops(const Call& call) {
    int64_t season = SeasonAt(call.Now);
    Value::List tops = database.Run(R"(SELECT Id, Name, Avatar, Score FROM scores JOIN accounts ON Id = Account
        WHERE Season = ? AND Ban != 1 ORDER BY Score DESC, ReachedAt, Account LIMIT ?)",
                                    {season, Tops});
    for (size_t i = 0; i < tops.size(); i++) tops[i].Set("Rank", int(i) + 1);
    bool isAmongThem = std::ranges::any_of(tops, [&](const Value& top) { return *top.Find("Id") == call.Account; });
    if (isAmongThem) return tops;

    Value own = database.First(R"(SELECT Id, Name, Avatar, Score, 1 + (SELECT count(*) FROM scores AS ahead
            WHERE ahead.Season = own.Season AND ahead.Score >= own.Score
                AND (ahead.Score > own.Score OR (ahead.ReachedAt, ahead.Account) < (own.ReachedAt, own.Account))
                AND ahead.Account NOT IN (SELECT Id FROM accounts WHERE Ban = 1)) AS Rank
        FROM scores AS own JOIN accounts ON Id = Account WHERE Season = ? AND Id = ? AND Ban != 1)",
                               {season, call.Account});
    if (!own.IsNull()) tops.push_back(own);
    return tops;
}

int64_t Seasons::SeasonAt(DateTime time) const {
    int64_t since = (time - settings.FirstSeason).Ticks, length = settings.Season.Ticks;
    bool roundedUp = since % length < 0;  // before the first season
    return since / length - roundedUp;
}
