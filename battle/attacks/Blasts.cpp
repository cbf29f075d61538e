// Blasts, which strike everything in an area: once, once after a delay, or repeatedly. Flames.cpp contains the flames
// that some attacks leave behind.
#include "battle/attacks/Blasts.h"

#include "battle/attacks/SpawnAttack.h"
#include "battle/fight/Flight.h"
#include "engine/screen/PopAnimation.h"
#include "engine/world/Pool.h"

Overlap& SpawnBlast(const Template& effect, Point position, const Strike& strike, float size) {
    Overlap& blast = SpawnAttack<Overlap>(effect, position, strike, size);
    blast.StartAttack();
    return blast;
}

Overlap& SpawnDelayedBlast(const Template& effect, Point position, const Strike& strike,
                           const DelayedBlastParams& params) {
    Overlap& blast = SpawnAttack<Overlap>(effect, position, strike, params.Size);
    blast.Delay = params.Delay;
    blast.StartAttack();
    return blast;
}

Overlap& SpawnRepeatingBlast(const Template& effect, Point position, const Strike& strike,
                             const RepeatingBlastParams& params) {
    Overlap& blast = SpawnAttack<Overlap>(effect, position, strike, params.Size);
    blast.StrikeInterval = params.Interval;
    blast.StartAttack();
    return blast;
}

Overlap& AttachBlast(Object& carrier, const Template& effect, const Strike& strike, float size) {
    Overlap& blast = SpawnBlast(effect, carrier.WorldPosition(), strike, size);
    FollowObject(blast.Owner(), carrier);
    return blast;
}

void EndAttackAfter(Object& attack, float duration) {
    constexpr float shrinkingDuration = .15f;  // seconds
    Pool::ReleaseAfter(attack, duration);
    const Motion motion{.Seconds = shrinkingDuration, .Curve = Ease::InQuad, .Delay = duration - shrinkingDuration};
    Animate(attack, motion, [&attack](float progress) {
        if (progress == 0) return;  // the parts may still be growing
        for (PopIn* part : attack.FindComponentsInChildren<PopIn>()) part->ApplyProgress(1 - progress);
    });
}
