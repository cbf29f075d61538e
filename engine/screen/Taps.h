#pragma once
#include "engine/base/Geometry.h"

// Taps that follow each other. Whoever hammers on one spot means what stood there when he began, not what comes up
// under his finger: he would answer a question with the tap that asked it, and pay for the next chest while he still
// hurries through the last one.
namespace Taps {
// Real seconds without any tap, wherever, after which everybody begins anew.
constexpr double Rest = .75;
// Pixels by which hammering fingers stray.
constexpr float Spot = 100;

// A finger has tapped there.
void Note(Point at);
// The real time at which the taps on that spot began; now, if there are none.
double BeganAt(Point at);
}  // namespace Taps
