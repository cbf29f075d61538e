#pragma once
#include "engine/base/Geometry.h"

// Taps that follow each other on one spot. What has come up there meanwhile may be meant or not: who was about to tap
// needs a moment to hold back, and who hammers a longer one. A price he never pays by hammering on, or he would buy the
// next chest while he still hurries through the last one; once he has paid he takes nothing else there either.
namespace Taps {
// Real seconds, after somebody has seen a thing, until he would no longer tap on it by mistake.
constexpr double HoldsBack = .1;
// Real seconds after which a spot is forgotten: without a tap there, and without one elsewhere that presses nothing.
constexpr double Rest = .76;
// Pixels by which hammering fingers stray.
constexpr float Stray = 75;
// Where the presses of the back key are counted: no finger gets there.
constexpr Point BackKey{-1000, -1000};

// A tap there, whose finger went down at that real second, is over: whether it has pressed something, and paid.
void Note(Point at, double down, bool hasPressed, bool hasPaid);
// Whether a tap there now means something that takes, and that he has seen since that real second.
bool Mean(Point at, double seenSince, bool isPaid);
// Whether taps go on in or beside that area. What opens may stand aside.
bool GoOnAt(const Rect& area);
}  // namespace Taps
