#pragma once
#include <string>

#include "framework/Constant.h"

// Estimates the daily activity of a player who plays every day and never pays.
namespace TypicalDay {
constexpr double Runs = Constant::MaxHeart;  // number of event runs per day, limited by the daily attempts

// Returns the average number of kills per day while the player fights in these zones.
double GetKillsPerDay(int firstZone, int lastZone);
// Returns the average number of kills per day in the zones that players reach during their first events.
double GetKillsPerDayOfNewPlayers();
// Returns how many player actions per day count towards this kind of mission, or 0 if the kind is unknown.
double GetMissionProgressPerDay(const std::string& missionType);
}  // namespace TypicalDay
