#include "battle/attacks/Blasts.h"

#include "battle/attacks/Grown.h"
#include "battle/fight/Flight.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
Overlap& SpawnInactiveBlast(const Template& effect, Point position, const Strike& strike, float size) {
    auto& blast = *Pool::Spawn<Overlap>(effect, World::GetScene());
    blast.Owner().SetWorldPosition(position);
    blast.Owner().Scale = {size, size};
    static_cast<Strike&>(blast) = strike;
    Grown::UpdateAttackAppearance(blast.Owner(), strike.Level);
    return blast;
}
}  // namespace

Overlap& SpawnBlast(const Template& effect, Point position, const Strike& strike, float size) {
    Overlap& blast = SpawnInactiveBlast(effect, position, strike, size);
    blast.Ray();
    return blast;
}

void SpawnDelayedBlast(float delay, const Template& effect, Point position, const Strike& strike, float size) {
    Overlap& blast = SpawnInactiveBlast(effect, position, strike, size);
    blast.Delay = delay;
    blast.Ray();
}

Overlap& AttachBlast(Object& carrier, const Template& effect, const Strike& strike, float size) {
    Overlap& blast = SpawnBlast(effect, carrier.WorldPosition(), strike, size);
    FollowObject(blast.Owner(), carrier);
    return blast;
}

Overlap& SpawnFlames(const Template& effect, Point position, Strike strike, float size, float duration) {
    strike.Damage.IsFlame = true;
    strike.Damage.RateCrit = 0;
    strike.ToHero = Pool::GetSampleObject(effect).FindComponentInChildren<Overlap>()->ToHero;
    Overlap& flames = SpawnInactiveBlast(effect, position, strike, size);
    if (strike.Agent == ObjectTag::Hero) {
        flames.Sees = AttackLayersWithDecoys;
        flames.Only = AttackTagsWithDecoys;
    }
    flames.Every = Tuning().CooldownFire;
    flames.StartPausableAttack();
    Pool::Release(flames.Owner(), duration);
    return flames;
}

void SpawnFlamesAfterBlast(Overlap& blast, const Template& effect, const Strike& strike, float size, float duration) {
    Object& object = blast.Owner();
    constexpr float safetyDelay = .3f;  // seconds; lets other blasts of the same attack strike first
    Animate(object, {.Seconds = blast.Delay + safetyDelay}, [](float) {}).OnComplete([=, &object, &effect] {
        SpawnFlames(effect, object.WorldPosition(), strike, size, duration);
    });
}

Tween LeaveFlameTrail(Object& object, const Template& effect, const Strike& strike, float spacing, float size,
                      float duration) {
    return RunEveryStep(object, [=, &object, &effect, lastPosition = object.WorldPosition()]() mutable {
        Point position = object.WorldPosition();
        if (Distance(position, lastPosition) >= spacing) {
            lastPosition = position;
            SpawnFlames(effect, position, strike, size * object.Scale.X, duration);
        }
        return KeepRunning;
    });
}
