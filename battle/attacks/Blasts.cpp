#include "battle/attacks/Blasts.h"

#include "battle/attacks/SpawnAttack.h"
#include "battle/fight/Flight.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Spawns a blast that does not strike before its Ray() is called.
Overlap& SpawnInactiveBlast(const Template& effect, Point position, const Strike& strike, float size) {
    return SpawnAttack<Overlap>(effect, position, strike, size);
}

float GetHeroDamageFactor(const Template& blastTemplate) {
    return Pool::GetSampleObject(blastTemplate).FindComponentInChildren<Overlap>()->ToHero;
}

void AddDecoysToTargets(Overlap& blast) {
    blast.Sees = AttackLayersWithDecoys;
    blast.Only = AttackTagsWithDecoys;
}

// Calls `callback` after `delay` seconds, unless the object has been released by then.
void CallAfterDelay(Object& object, float delay, std::function<void()> callback) {
    auto showNothing = [](float) {};
    Animate(object, {.Seconds = delay}, showNothing).OnComplete(std::move(callback));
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
    strike.ToHero = GetHeroDamageFactor(effect);
    Overlap& flames = SpawnInactiveBlast(effect, position, strike, size);
    if (strike.Agent == ObjectTag::Hero) AddDecoysToTargets(flames);
    const float strikeInterval = Tuning().CooldownFire;
    flames.StrikeInterval = strikeInterval;
    flames.StartPausableAttack();
    Pool::Release(flames.Owner(), duration);
    return flames;
}

void SpawnFlamesAfterBlast(Overlap& blast, const Template& effect, const Strike& strike, float size, float duration) {
    constexpr float safetyDelay = .3f;  // seconds; lets other blasts of the same attack strike first
    Object& blastObject = blast.Owner();
    auto spawnFlamesAtBlast = [=, &blastObject, &effect] {
        SpawnFlames(effect, blastObject.WorldPosition(), strike, size, duration);
    };
    CallAfterDelay(blastObject, blast.Delay + safetyDelay, spawnFlamesAtBlast);
}

Strike MakeFlameStrike(const Strike& attack, float damage) {
    Strike flames{.Agent = attack.Agent, .Source = attack.Source, .Damage = attack.Damage, .Level = attack.Level};
    flames.Damage.Value = damage;
    return flames;
}

Tween LeaveFlameTrail(Object& object, const Template& effect, const Strike& strike, float spacing, float size,
                      float duration) {
    auto leaveFlameIfDue = [=, &object, &effect, lastFlamePosition = object.WorldPosition()]() mutable {
        const Point position = object.WorldPosition();
        const bool isFlameDue = Distance(position, lastFlamePosition) >= spacing;
        if (isFlameDue) {
            SpawnFlames(effect, position, strike, size * object.Scale.X, duration);
            lastFlamePosition = position;
        }
        return KeepRunning;
    };
    return RunEveryStep(object, leaveFlameIfDue);
}
