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
    return database.Run(R"(SELECT * FROM (
            SELECT Id, Name, Avatar, Score, row_number() OVER (ORDER BY Score DESC, ReachedAt, scores.rowid) AS Rank
            FROM scores JOIN accounts ON Id = Account WHERE Season = ? AND Ban != 1)
        WHERE Rank <= ? OR Id = ? ORDER BY Rank)",
                        {SeasonAt(call.Now), Tops, call.Account});
}

int64_t Seasons::SeasonAt(DateTime time) const {
    int64_t since = (time - settings.FirstSeason).Ticks, length = settings.Season.Ticks;
    bool roundedUp = since % length < 0;  // before the first season
    return since / length - roundedUp;
}
