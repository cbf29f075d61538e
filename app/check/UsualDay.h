#pragma once
#include <string>

#include "framework/Constant.h"

// What somebody does in a day who plays each day and never pays.
namespace UsualDay {
constexpr double Runs = Constant::MaxHeart;  // of an event: those of its tickets

// How many enemies he kills, on average over those zones.
double KillsIn(int firstZone, int lastZone);
// The same where he fights during his first events.
double Kills();
// How often he does what that kind of mission asks for; 0 for one that he has no way to do.
double DeedsOf(const std::string& mission);
}  // namespace UsualDay
