#pragma once
#include "engine/base/Geometry.h"

class Box;

// Taps that follow each other on one spot. Whoever hammers means what he taps and what that opens, never what he comes
// down to when it has closed: he would pay for the next chest while he still hurries through the last one. Whoever lets
// his finger rest for a moment, or taps elsewhere, means it.
namespace Taps {
// Real seconds for which a finger rests before it begins anew.
constexpr double Rest = .75;
// Pixels by which hammering fingers stray.
constexpr float Spot = 100;

// A finger has gone down or up there.
void Note(Point at);
// Whether it lay under what the taps there have closed, which still go on.
bool HaveLaidBare(const Box& box, Point at);
}  // namespace Taps
