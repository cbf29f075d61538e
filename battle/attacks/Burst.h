#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"

// A blast: strikes all around it once. It grows with `size`.
Overlap& Burst(const Template& effect, Point where, const Strike& strike, float size = 1);
// A blast that strikes after so many seconds, whatever its template says.
void BurstAfter(float seconds, const Template& effect, Point where, const Strike& strike, float size);
// A blast that goes along with whoever sets it off.
Overlap& BurstOn(Object& carrier, const Template& effect, const Strike& strike, float size);
// Flames: they strike again and again for some seconds, and never critically. Their template says which part of it
// heroes feel.
Overlap& Ignite(const Template& effect, Point where, Strike strike, float size, float seconds);
// The flames that a blast leaves. They wait until it has struck, and others beside it: an enemy feels nothing else
// just after a flame.
void IgniteAfter(Overlap& blast, const Template& effect, const Strike& strike, float size, float seconds);
// What flies leaves flames behind, one after each stretch of that length and `size` times as large as it is.
Tween IgniteBehind(Object& o, const Template& effect, const Strike& strike, float stretch, float size, float seconds);
