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

// Unlike blasts, flames pause with the battle.
Overlap& SpawnFlames(const Template& flameTemplate, Point position, const Strike& strike, const FlameParams& params) {
    const Strike flameStrike = AddFlameProperties(strike, flameTemplate);
    Overlap& flames = SpawnAttack<Overlap>(flameTemplate, position, flameStrike, params.Size);
    if (strike.Agent == ObjectTag::Hero) AddRivalDecoysToTargets(flames);
    flames.StrikeInterval = Tuning().CooldownFire;
    flames.StartPausableAttack();
    Pool::ReleaseAfter(flames.Owner(), params.Duration);
    return flames;
}

void SpawnFlamesAfterBlast(Overlap& blast, const Template& flameTemplate, const Strike& strike,
                           const FlameParams& params) {
    constexpr float safetyDelay = .3f;  // seconds; lets other blasts of the same attack strike first
    CallAfterDelay(blast.Owner(), blast.Delay + safetyDelay, [&blast, &flameTemplate, strike, params] {
        SpawnFlames(flameTemplate, blast.Owner().WorldPosition(), strike, params);
    });
}

Strike MakeFlameStrike(const Strike& attack, float damage) {
    Strike flames{.Agent = attack.Agent, .Source = attack.Source, .Damage = attack.Damage, .Level = attack.Level};
    flames.Damage.Value = damage;
    return flames;
}

Tween LeaveFlameTrail(Object& object, const Template& flameTemplate, const Strike& strike,
                      const FlameTrailParams& params) {
    // The function runs only while `object` exists, and templates exist for the whole game.
    return RunEveryStep(
        object, [&object, &flameTemplate, strike, params, lastFlamePosition = object.WorldPosition()]() mutable {
            const Point position = object.WorldPosition();
            const bool isFlameDue = Distance(position, lastFlamePosition) >= params.Spacing;
            if (isFlameDue) {
                FlameParams scaledFlame = params.Flame;
                scaledFlame.Size *= object.Scale.X;
                SpawnFlames(flameTemplate, position, strike, scaledFlame);
                lastFlamePosition = position;
            }
        });
}
