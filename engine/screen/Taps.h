#pragma once
#include "engine/base/Geometry.h"

class Object;

// Taps that follow each other on one spot. Whoever hammers there means what has stood there since he began, not what
// comes up under his finger: he would answer a question with the tap that asked it, and pay for the next chest while he
// still hurries through the last one.
namespace Taps {
// Real seconds after which a spot is forgotten: without a tap there, and without one elsewhere that presses nothing.
constexpr double Rest = .76;
// Real seconds after which he insists on what has come up there: on a price only if he has pressed nothing there, on
// what costs nothing unless he has paid there.
constexpr double Patience = 1.75;
// Pixels by which hammering fingers stray.
constexpr float Stray = 75;
// Where the presses of the back key are counted: no finger gets there.
constexpr Point BackKey{-1000, -1000};

// A tap there, which began at that real second, presses that, or nothing.
void Note(Point at, double began, Object* pressed, bool isPaid);
// Whether a tap there means that: it has stood there at all his taps on that spot, or he insists.
bool Mean(Point at, Object& what, bool isPaid);
// Whether taps go on in or beside that area. What opens may stand aside.
bool GoOnAt(const Rect& area);
}  // namespace Taps
