#pragma once
#include <string>

#include "framework/Constant.h"

// What somebody does in a day who plays each day and never pays.
namespace TypicalDay {
constexpr double Runs = Constant::MaxHeart;  // of an event: those of its tickets

// How many enemies he kills, on average over those zones.
double GetKills(int firstZone, int lastZone);
// The same where he fights during his first events.
double GetKillsDuringFirstEvents();
// How often he does what that kind of mission asks for; 0 for one that he has no way to do.
double GetActionCount(const std::string& mission);
}  // namespace TypicalDay
