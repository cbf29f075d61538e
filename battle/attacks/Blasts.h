#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"

// Spawns a blast that strikes once. `size` scales the effect and its radius.
Overlap& SpawnBlast(const Template& effect, Point position, const Strike& strike, float size = 1);
// Spawns a blast that strikes every `interval` seconds until the caller releases it.
Overlap& SpawnRepeatingBlast(const Template& effect, Point position, const Strike& strike, float size, float interval);
// Spawns a blast that strikes after `delay` seconds.
void SpawnDelayedBlast(float delay, const Template& effect, Point position, const Strike& strike, float size);
// Spawns a blast that moves with `carrier`.
Overlap& AttachBlast(Object& carrier, const Template& effect, const Strike& strike, float size);
// Spawns flames that strike repeatedly for `duration` seconds. Flames never cause critical hits. Heroes take only a
// part of the damage, which `toHero` in the template file defines.
Overlap& SpawnFlames(const Template& flameTemplate, Point position, const Strike& strike, float size, float duration);
// Spawns flames after a blast has struck. Earlier flames would protect enemies from the blast, because enemies ignore
// other hits for a moment after a flame.
void SpawnFlamesAfterBlast(Overlap& blast, const Template& flameTemplate, const Strike& strike, float size,
                           float duration);
// Returns the strike of the flames that an attack leaves behind. Other effects of the attack, such as a push, do not
// apply to the flames.
Strike MakeFlameStrike(const Strike& attack, float damage);
// Leaves a flame behind a flying object each time the object has moved by `spacing`. Each flame has the scale of the
// object, multiplied by `size`.
Tween LeaveFlameTrail(Object& object, const Template& flameTemplate, const Strike& strike, float spacing, float size,
                      float duration);
