#pragma once
#include "engine/device/Database.h"
#include "server/ApiCall.h"
#include "server/ServerSettings.h"

// The arena's seasons and their scores. A season turns by the clock alone, and begins without scores.
class Seasons {
public:
    Seasons(Database& database, const ServerSettings& settings) : database(database), settings(settings) {}

    // Now, and when this season began and ends.
    Value ReadTime(const ApiCall& call);
    // Takes the place of the account's score in this season, also if it is lower. One from another season is refused.
    Value PostScore(const ApiCall& call);
    // The best hundred, and the caller wherever he stands. Of equal scores the older one is better, but beyond the
    // hundred they share a place. Who is banned is left out. What others do is seen after a second.
    Value ReadLeaderboard(const ApiCall& call);
    // Removes some scores of seasons that are over. It takes many calls, so that nobody waits for it.
    void DeleteOldScores(DateTime now);

private:
    // When the season of that moment began. Scores are stored by it, as a host may plan the seasons anew.
    DateTime GetSeasonStart(DateTime time) const;
    // The best hundred.
    Value::List ReadBestScores(DateTime season);
    // How many have a better score.
    int64_t CountBetterScores(DateTime season, int64_t score);

    Database& database;
    const ServerSettings& settings;

    // What all who ask within a second are told, unless they have done something since that must be seen on it.
    struct Leaderboard {
        DateTime Season;
        DateTime At;
        Value::List Tops;

        const Value* FindEntry(const std::string& account) const;
        bool IsUpToDateWith(const Value& own) const;
    } board;
};
