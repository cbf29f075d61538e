// Attacks that damage an area: blasts that strike once or repeatedly, and flames.
#include "battle/attacks/Blasts.h"

#include "battle/attacks/SpawnAttack.h"
#include "battle/fight/Flight.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Adds the properties that all flames have. Each template defines how much damage its flames cause to heroes.
Strike AddFlameProperties(Strike strike, const Template& flameTemplate) {
    const auto& flamesInTemplate = *Pool::GetPrototype(flameTemplate).FindComponentInChildren<Overlap>();
    strike.ToHero = flamesInTemplate.ToHero;
    strike.Damage.IsFlame = true;
    strike.Damage.RateCrit = 0;
    return strike;
}

void AddRivalDecoysToTargets(Overlap& area) {
    area.TargetLayers = AttackLayersWithDecoys;
    area.TargetTags = AttackTagsWithDecoys;
}

// Calls `callback` after `delay` seconds, unless the object has been released by then. The timer is an animation that
// changes nothing, because animations end with their object.
void CallAfterDelay(Object& object, float delay, std::function<void()> callback) {
    Animate(object, {.Seconds = delay}, [](float) {}).OnComplete(std::move(callback));
}
}  // namespace

Overlap& SpawnBlast(const Template& effect, Point position, const Strike& strike, float size) {
    Overlap& blast = SpawnAttack<Overlap>(effect, position, strike, size);
    blast.Ray();
    return blast;
}

Overlap& SpawnRepeatingBlast(const Template& effect, Point position, const Strike& strike, float size, float interval) {
    Overlap& blast = SpawnAttack<Overlap>(effect, position, strike, size);
    blast.StrikeInterval = interval;
    blast.Ray();
    return blast;
}

void SpawnDelayedBlast(float delay, const Template& effect, Point position, const Strike& strike, float size) {
    Overlap& blast = SpawnAttack<Overlap>(effect, position, strike, size);
    blast.Delay = delay;
    blast.Ray();
}

Overlap& AttachBlast(Object& carrier, const Template& effect, const Strike& strike, float size) {
    Overlap& blast = SpawnBlast(effect, carrier.WorldPosition(), strike, size);
    FollowObject(blast.Owner(), carrier);
    return blast;
}

Overlap& SpawnFlames(const Template& flameTemplate, Point position, const Strike& strike, float size, float duration) {
    const Strike flameStrike = AddFlameProperties(strike, flameTemplate);
    Overlap& flames = SpawnAttack<Overlap>(flameTemplate, position, flameStrike, size);
    if (strike.Agent == ObjectTag::Hero) AddRivalDecoysToTargets(flames);
    flames.StrikeInterval = Tuning().CooldownFire;
    flames.StartRepeatedAttack();
    Pool::ReleaseAfter(flames.Owner(), duration);
    return flames;
}

void SpawnFlamesAfterBlast(Overlap& blast, const Template& flameTemplate, const Strike& strike, float size,
                           float duration) {
    constexpr float safetyDelay = .3f;  // seconds; lets other blasts of the same attack strike first
    CallAfterDelay(blast.Owner(), blast.Delay + safetyDelay, [&blast, &flameTemplate, strike, size, duration] {
        SpawnFlames(flameTemplate, blast.Owner().WorldPosition(), strike, size, duration);
    });
}

Strike MakeFlameStrike(const Strike& attack, float damage) {
    Strike flames{.Agent = attack.Agent, .Source = attack.Source, .Damage = attack.Damage, .Level = attack.Level};
    flames.Damage.Value = damage;
    return flames;
}

Tween LeaveFlameTrail(Object& object, const Template& flameTemplate, const Strike& strike, float spacing, float size,
                      float duration) {
    // The function runs only while `object` exists, and templates exist for the whole game.
    return RunEveryStepUntilTrue(object, [&object, &flameTemplate, strike, spacing, size, duration,
                                          lastFlamePosition = object.WorldPosition()]() mutable {
        const Point position = object.WorldPosition();
        const bool isFlameDue = Distance(position, lastFlamePosition) >= spacing;
        if (isFlameDue) {
            SpawnFlames(flameTemplate, position, strike, size * object.Scale.X, duration);
            lastFlamePosition = position;
        }
        return KeepRunning;
    });
}
