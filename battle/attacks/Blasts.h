#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"

// A blast: strikes all around it once. It grows with `size`.
Overlap& SpawnBlast(const Template& effect, Point position, const Strike& strike, float size = 1);
// A blast that strikes after so many seconds, whatever its template says.
void SpawnBlastAfter(float delay, const Template& effect, Point position, const Strike& strike, float size);
// A blast that goes along with whoever sets it off.
Overlap& AttachBlast(Object& carrier, const Template& effect, const Strike& strike, float size);
// Flames: they strike again and again for some seconds, and never critically. Their template says which part of it
// heroes feel.
Overlap& SpawnFlames(const Template& effect, Point position, Strike strike, float size, float duration);
// The flames that a blast leaves. They wait until it has struck, and others beside it: an enemy feels nothing else
// just after a flame.
void SpawnFlamesAfterBlast(Overlap& blast, const Template& effect, const Strike& strike, float size, float duration);
// What flies leaves flames behind, one after each stretch of that length and `size` times as large as it is.
Tween LeaveFlameTrail(Object& object, const Template& effect, const Strike& strike, float spacing, float size,
                      float duration);
