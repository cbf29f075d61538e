#pragma once
#include <string>

#include "engine/base/Geometry.h"

constexpr double RapidTapDuration = 15;  // seconds

// With two thumbs, the player also taps the opposite side of the screen.
enum class Thumbs { One, Two };

// Taps repeatedly at `tapPosition`, like an impatient player. Returns a description of the first thing that the player
// spends by mistake after another panel has opened there. Returns an empty string if there is no such mistake.
//
// `expectedSpendingText` describes what the first tap spends after a delay. This spending is not a mistake.
std::string DescribeSpendingByRapidTaps(Point tapPosition, Thumbs thumbCount, const std::string& expectedSpendingText);
