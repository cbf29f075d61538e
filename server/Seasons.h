#pragma once
#include "engine/device/Database.h"
#include "server/ApiCall.h"
#include "server/ServerSettings.h"

// The arena's seasons and scores. A new season starts when the previous one ends, and has no scores at first.
class Seasons {
public:
    Seasons(Database& database, const ServerSettings& settings) : database(database), settings(settings) {}

    // Returns the current time, and the start and end of the current season.
    Value ReadSeasonTimes(const ApiCall& call);
    // Replaces the account's score in the current season, even if the new score is lower. Rejects scores of other
    // seasons.
    Value StoreScore(const ApiCall& call);
    // Returns the best 100 players, followed by the caller if their rank is lower. If scores are equal, the older score
    // ranks higher. Excludes banned players. Changes by other players can appear one second later.
    Value ReadLeaderboard(const ApiCall& call);
    // Deletes some of the scores of past seasons. Deletes only a few at each call, so that other requests do not have
    // to wait.
    void DeleteOldScores(DateTime now);

private:
    // Returns the score in the request, or 0 if it is missing. Throws ApiError if the score is impossible.
    int64_t ReadScore(const ApiCall& call) const;
    // Returns the start of the season at this time. Scores are stored with the season's start, because the length of
    // seasons can change.
    DateTime GetSeasonStart(DateTime time) const;
    // Returns an account's leaderboard entry without its rank, or null if the account has no score.
    Value ReadEntry(DateTime seasonStart, const std::string& accountId);
    // Returns the best 100 players.
    Value::List ReadBestScores(DateTime seasonStart);
    // Updates the cached leaderboard if it is too old or lacks the caller's latest score.
    void UpdateCachedLeaderboard(DateTime seasonStart, DateTime now, const Value& callerEntry);
    // Returns the entry of a player who is not among the best 100 players, with the player's rank.
    Value AddRankOfUnlistedPlayer(DateTime seasonStart, Value playerEntry);
    // Returns the number of players with a better score.
    int64_t CountBetterScores(DateTime seasonStart, int64_t score);
    // Returns the number of players whose scores are in some of the ranges of the table `crowds`. With the width 1000,
    // the range 2 contains the scores from 2000 to 2999. With the width 1, each range is a single score.
    int64_t CountPlayers(DateTime seasonStart, int64_t rangeWidth, int64_t firstRange, int64_t lastRange);

    Database& database;
    const ServerSettings& settings;

    // The best scores, cached for one second or until the caller's own score changes.
    struct Leaderboard {
        DateTime Season;
        DateTime UpdatedAt;
        Value::List Entries;

        bool IsUpToDate(DateTime seasonStart, DateTime now) const;
        const Value* FindEntry(const std::string& accountId) const;
        bool ContainsLatestScore(const Value& playerEntry) const;
    } leaderboard;
};
