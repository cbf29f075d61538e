#pragma once
#include "engine/base/Geometry.h"

// Taps that follow each other. Whoever hammers on one spot means what stood there when he began, not what comes up
// under his finger: he would answer a question with the tap that asked it, and pay for the next chest while he still
// hurries through the last one.
namespace Taps {
// Real seconds without any tap after which the next one is a new thought.
constexpr double Rest = .55;
// Real seconds without a tap there after which a spot is forgotten. Two thumbs in turn are quicker.
constexpr double Turn = .7;
// Pixels by which hammering fingers stray.
constexpr float Stray = 70;
// Where the presses of the back key are counted: no finger gets there.
constexpr Point BackKey{-1000, -1000};

// A finger has tapped there.
void Note(Point at);
// The real time at which the taps on that spot began, from when his finger was on its way; now, if there are none.
double BeganAt(Point at);
}  // namespace Taps
