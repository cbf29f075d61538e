// Flames on the ground. They strike everything inside at regular intervals until they burn out. Unlike blasts, they
// pause with the battle.
#include "battle/attacks/Blasts.h"
#include "battle/attacks/SpawnAttack.h"
#include "battle/fight/Flight.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Turns the strike of an attack into that of its flames. The template of the flames defines how much of the damage
// heroes take. SpawnAttack() replaces all properties of the template by those of the strike, so the strike needs a
// copy.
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

// Flames behind a flying object. References stay valid, because the trail ends when the object is released, and
// templates exist for the whole game.
struct FlameTrail {
    Object& FlyingObject;
    const Template& FlameTemplate;
    Strike FlameStrike;
    FlameTrailParams Params;
    Point LastFlamePosition;

    void SpawnNextFlameIfDue() {
        const Point position = FlyingObject.WorldPosition();
        if (Distance(position, LastFlamePosition) < Params.Spacing) return;
        FlameParams flame = Params.Flame;
        flame.Size *= FlyingObject.Scale.X;
        SpawnFlames(FlameTemplate, position, FlameStrike, flame);
        LastFlamePosition = position;
    }
};
}  // namespace

Strike MakeFlameStrike(const Strike& attack, float damage) {
    Strike flames{.Agent = attack.Agent, .Source = attack.Source, .Damage = attack.Damage, .Level = attack.Level};
    flames.Damage.Value = damage;
    return flames;
}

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

Tween LeaveFlameTrail(Object& object, const Template& flameTemplate, const Strike& strike,
                      const FlameTrailParams& params) {
    FlameTrail trail{object, flameTemplate, strike, params, object.WorldPosition()};
    return RunEveryStep(object, [trail]() mutable { trail.SpawnNextFlameIfDue(); });
}
