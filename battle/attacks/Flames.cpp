// Flames on the ground. They strike everything inside at regular intervals until they burn out. Unlike blasts, they
// pause with the battle. After a hit by a flame, enemies ignore other hits for a moment.
#include "battle/attacks/Blasts.h"
#include "battle/attacks/SpawnAttack.h"
#include "battle/fight/Flight.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Returns how much of the damage heroes take, which the template of the flames defines. Has to read the original values
// of the template, because SpawnAttack() gives spawned flames the values of the strike.
float GetDamageFactorForHeroes(const Template& flameTemplate) {
    return Pool::GetPrototype(flameTemplate).FindComponentInChildren<Overlap>()->ToHero;
}

void AddRivalDecoysToTargets(Overlap& area) {
    area.TargetLayers = AttackLayersWithDecoys;
    area.TargetTags = AttackTagsWithDecoys;
}
}  // namespace

Strike MakeFlameStrike(const Strike& attack, float damage) {
    Strike flames{.Agent = attack.Agent, .Source = attack.Source, .Damage = attack.Damage, .Level = attack.Level};
    flames.Damage.Value = damage;
    return flames;
}

Overlap& SpawnFlames(const Template& flameTemplate, Point position, const Strike& strike, const FlameParams& params) {
    Strike flameStrike = strike;
    flameStrike.ToHero = GetDamageFactorForHeroes(flameTemplate);
    flameStrike.Damage.IsFlame = true;
    flameStrike.Damage.RateCrit = 0;  // never critical
    Overlap& flames = SpawnAttack<Overlap>(flameTemplate, position, flameStrike, params.Size);
    if (strike.Agent == ObjectTag::Hero) AddRivalDecoysToTargets(flames);
    flames.StrikeInterval = Tuning().CooldownFire;
    flames.StartPausableAttack();
    EndAttackAfter(flames.Owner(), params.Duration);
    return flames;
}

// An attack can consist of several blasts. The flames wait until all of them have struck, because they would protect
// the enemies from them.
void SpawnFlamesAfterBlast(Overlap& blast, const Template& flameTemplate, const Strike& strike,
                           const FlameParams& params) {
    constexpr float maxTimeBetweenBlasts = .3f;  // seconds
    CallAfterDelay(blast.Owner(), blast.Delay + maxTimeBetweenBlasts, [&blast, &flameTemplate, strike, params] {
        SpawnFlames(flameTemplate, blast.Owner().WorldPosition(), strike, params);
    });
}

Tween LeaveFlameTrail(Object& object, const Template& flameTemplate, const Strike& strike,
                      const FlameTrailParams& params) {
    Point lastFlamePosition = object.WorldPosition();
    return RunEveryStep(object, [&object, &flameTemplate, strike, params, lastFlamePosition]() mutable {
        const Point position = object.WorldPosition();
        if (Distance(position, lastFlamePosition) < params.Spacing) return;
        lastFlamePosition = position;
        FlameParams flame = params.Flame;
        flame.Size *= object.Scale.X;
        SpawnFlames(flameTemplate, position, strike, flame);
    });
}
