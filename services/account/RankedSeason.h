#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/device/Task.h"
#include "services/account/ArenaCalls.h"

// The season of the tournament. The server defines when it starts and ends. The game measures the remaining time with
// the device's uptime, which players cannot change.
namespace RankedSeason {

// Whether the device has the network connection that it needs to reach the server.
bool HasServerConnection();

// Fetches the season's times. Returns false, without changes, if the server does not respond or returns invalid times.
Task<bool> FetchSeasonTimes();
// Returns the start of the server's current season in the server's format. It identifies the season. Returns an empty
// string if the times are unknown.
std::string GetSeasonStart();
// Returns the remaining time of the season in whole seconds. It is negative after the season's end. Returns nullopt if
// the times are unknown.
std::optional<TimeSpan> GetTimeLeft();
// Whether the season's times are known and its end has not passed.
bool IsRunning();

// Whether the player's score belongs to an earlier season than the server's current one.
bool HasSeasonChanged();
// Assigns the player's score to the current season.
void JoinCurrentSeason();

// Sends the player's score to the server, unless the server already has it. Sends no score that belongs to another
// season or player. If sending fails, the next call tries again.
Task<> UploadScore();
// Returns the leaderboard, or nullopt if the server does not respond or the response is invalid.
Task<std::optional<std::vector<ArenaRankModel>>> FetchLeaderboard();

}  // namespace RankedSeason
