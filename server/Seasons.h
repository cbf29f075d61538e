#pragma once
#include "engine/device/Database.h"
#include "server/Call.h"
#include "server/ServerSettings.h"

// The arena's seasons and their scores. A season turns by the clock alone, and begins without scores.
class Seasons {
public:
    Seasons(Database& database, const ServerSettings& settings) : database(database), settings(settings) {}

    // Now, and when this season began and ends.
    Value ReadTime(const Call& call);
    // Takes the place of the account's score in this season, also if it is lower.
    Value PostScore(const Call& call);
    // The best hundred, and the caller wherever he stands. Of equal scores the older one is better; who is banned is
    // left out.
    Value ReadTops(const Call& call);

private:
    int64_t SeasonAt(DateTime time) const;

    Database& database;
    const ServerSettings& settings;
};
