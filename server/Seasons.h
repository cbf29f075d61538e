#pragma once
#include "engine/device/Database.h"
#include "server/ApiCall.h"
#include "server/ServerSettings.h"

// The arena's seasons and scores. Seasons follow each other by date, and each starts without scores.
class Seasons {
public:
    Seasons(Database& database, const ServerSettings& settings) : database(database), settings(settings) {}

    // Returns the current time, and the start and end of the season.
    Value ReadTime(const ApiCall& call);
    // Replaces the account's score of this season, even by a lower one. Rejects scores of other seasons.
    Value PostScore(const ApiCall& call);
    // Returns the best 100 players and the caller's rank. If scores are equal, the older one ranks higher, but players
    // below rank 100 share a rank. Excludes banned players. Changes by other players can appear one second later.
    Value ReadLeaderboard(const ApiCall& call);
    // Deletes some scores of past seasons. Needs many calls, so that no other request has to wait.
    void DeleteOldScores(DateTime now);

private:
    // Returns the start of the season at this time. Scores are stored with it, because the season's length can change.
    DateTime GetSeasonStart(DateTime time) const;
    // Returns the best 100 players.
    Value::List ReadBestScores(DateTime season);
    // Returns the number of players with a better score.
    int64_t CountBetterScores(DateTime season, int64_t score);

    Database& database;
    const ServerSettings& settings;

    // Cached for one second, unless the caller's own entry has changed.
    struct Leaderboard {
        DateTime Season;
        DateTime UpdatedAt;
        Value::List Entries;

        const Value* FindEntry(const std::string& account) const;
        bool IsUpToDateWith(const Value& own) const;
    } leaderboard;
};
