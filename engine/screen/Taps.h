#pragma once
#include "engine/base/Geometry.h"

class Object;

// Taps that follow each other on one spot. Whoever hammers there means what he has pressed first, not what comes up
// under his finger: he would answer a question with the tap that asked it, and pay for the next chest while he still
// hurries through the last one.
namespace Taps {
// Real seconds without a tap there after which a spot is forgotten. Two thumbs in turn are quicker.
constexpr double Rest = .7;
// Real seconds after which he insists on what has come up there: on a price only if all his taps there have come too
// soon for it, on what costs nothing unless he has just paid for something.
constexpr double Patience = 1.75;
// Pixels by which hammering fingers stray.
constexpr float Stray = 70;
// Where the presses of the back key are counted: no finger gets there.
constexpr Point BackKey{-1000, -1000};

// A tap there has pressed that, or come too soon for it.
void Note(Point at, Object* what, bool isPressed, bool isPaid);
// A tap there has missed all that stands in that panel: whatever he has pressed there before he still means.
void NoteMiss(Point at, Object& panel);
// Whether the taps on that spot have pressed nothing else, or have gone on for so long that he insists.
bool Mean(Point at, Object& what, bool isPaid);
}  // namespace Taps
