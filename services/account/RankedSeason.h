#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/device/Task.h"
#include "services/account/ArenaCalls.h"

// The tournament's season, which belongs to the server. What it has said is remembered while the app runs, and counted
// on by a clock that no player turns.
namespace RankedSeason {

// Whether a call could reach the server at all.
bool IsReachable();

// Asks for the season's times. False: no answer, or one without sound times; nothing has changed then.
Task<bool> FetchTimes();
// In whole seconds, below 0 once it is over; nothing while the times are not known.
std::optional<TimeSpan> GetTimeLeft();
// The times are known, and the end has not passed.
bool IsRunning();

// The player's standing is from another season than the server's.
bool HasSeasonChanged();
// From now on it counts as this season's.
void JoinCurrentSeason();

// Sends his points, unless the server has them, or they are from another season or another player's game. A failure is
// made good by the next call.
Task<> PostScore();
// The leaderboard; nothing where the server has no sound answer.
Task<std::optional<std::vector<ArenaRankModel>>> FetchLeaderboard();

}  // namespace RankedSeason
