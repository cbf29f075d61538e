#pragma once
#include "ui/events/spec/EventSpec.h"

// One file for each event states how it differs from the others.
namespace Descriptions {
EventSpec Pizza();
EventSpec Christmas();
EventSpec Halloween();
EventSpec DailyBoss();
EventSpec Titan();
EventSpec NewHero();
EventSpec Bingo();
EventSpec Wheel();
}  // namespace Descriptions
