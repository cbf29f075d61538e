#pragma once
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"
#include "engine/world/Tween.h"

struct DelayedBlastParams {
    float Size = 1;
    float Delay = 0;  // seconds until the blast strikes
};
struct RepeatingBlastParams {
    float Size = 1;
    float Interval = 1;  // seconds between two strikes
};
struct FlameParams {
    float Size = 1;
    float Duration = 1;  // seconds that a flame burns
};
struct FlameTrailParams {
    float Spacing = 1;  // distance between two flames
    FlameParams Flame;  // the scale of the flying object also multiplies the size
};

// Spawns a blast that strikes once. `size` scales the effect and its radius.
Overlap& SpawnBlast(const Template& effect, Point position, const Strike& strike, float size = 1);
Overlap& SpawnDelayedBlast(const Template& effect, Point position, const Strike& strike,
                           const DelayedBlastParams& params);
// Spawns a blast that strikes until the caller releases it.
Overlap& SpawnRepeatingBlast(const Template& effect, Point position, const Strike& strike,
                             const RepeatingBlastParams& params);
// Releases a lasting attack after `duration` seconds. Its parts that have a PopIn shrink shortly before.
void EndAttackAfter(Object& attack, float duration);
// Spawns a blast that moves with `carrier`.
Overlap& AttachBlast(Object& carrier, const Template& effect, const Strike& strike, float size);

// Spawns flames that strike repeatedly. Flames never cause critical hits. Heroes take only a part of the damage, which
// `toHero` in the template file defines.
Overlap& SpawnFlames(const Template& flameTemplate, Point position, const Strike& strike, const FlameParams& params);
// Spawns flames after a blast has struck. Earlier flames would protect enemies from the blast, because enemies ignore
// other hits for a moment after a flame.
void SpawnFlamesAfterBlast(Overlap& blast, const Template& flameTemplate, const Strike& strike,
                           const FlameParams& params);
// Returns the strike of the flames that an attack leaves behind. Other effects of the attack, such as a push, do not
// apply to the flames.
Strike MakeFlameStrike(const Strike& attack, float damage);
// Leaves flames behind a flying object.
Tween LeaveFlameTrail(Object& object, const Template& flameTemplate, const Strike& strike,
                      const FlameTrailParams& params);
