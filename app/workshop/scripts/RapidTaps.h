#pragma once
#include <string>

#include "engine/base/Geometry.h"

constexpr double RapidTapDuration = 15;  // seconds

// With two thumbs, the player also taps the opposite side of the screen.
enum class Thumbs { One, Two };

// Taps repeatedly at `tapPosition`, like an impatient player. Returns a description of everything that the player
// spends by mistake, because another panel has opened in the meantime. Ignores `expectedSpending` once, which is what a
// single tap spends after a delay.
std::string FindAccidentalSpending(Point tapPosition, Thumbs thumbs, std::string expectedSpending);
