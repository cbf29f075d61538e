#include "battle/attacks/Blasts.h"

#include "battle/attacks/Grown.h"
#include "battle/fight/Flight.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
Overlap& Place(const Template& effect, Point where, const Strike& strike, float size) {
    auto& blast = *Pool::Spawn<Overlap>(effect, World::GetScene());
    blast.Owner().SetWorldPosition(where);
    blast.Owner().Scale = {size, size};
    static_cast<Strike&>(blast) = strike;
    Grown::ShowAbilityLevel(blast.Owner(), strike.Level);
    return blast;
}
}  // namespace

Overlap& SpawnBlast(const Template& effect, Point position, const Strike& strike, float size) {
    Overlap& blast = Place(effect, position, strike, size);
    blast.Ray();
    return blast;
}

void SpawnBlastAfter(float delay, const Template& effect, Point position, const Strike& strike, float size) {
    Overlap& blast = Place(effect, position, strike, size);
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
    strike.ToHero = Pool::GetSample(effect).FindInChildren<Overlap>()->ToHero;
    Overlap& fire = Place(effect, position, strike, size);
    if (strike.Agent == ObjectTag::Hero) {
        fire.Sees = AttackLayersWithDecoys;
        fire.Only = AttackTagsWithDecoys;
    }
    fire.Every = Tuning().CooldownFire;
    fire.RayPausedWithBattle();
    Pool::Release(fire.Owner(), duration);
    return fire;
}

void SpawnFlamesAfterBlast(Overlap& blast, const Template& effect, const Strike& strike, float size, float duration) {
    Object& o = blast.Owner();
    constexpr float moment = .3f;  // for others that were set off with it
    Animate(o, {.Seconds = blast.Delay + moment}, [](float) {}).OnComplete([=, &o, &effect] {
        SpawnFlames(effect, o.WorldPosition(), strike, size, duration);
    });
}

Tween LeaveFlameTrail(Object& object, const Template& effect, const Strike& strike, float spacing, float size,
                      float duration) {
    return RunEveryStep(object, [=, &object, &effect, last = object.WorldPosition()]() mutable {
        Point here = object.WorldPosition();
        if (Distance(here, last) < spacing) return false;
        last = here;
        SpawnFlames(effect, here, strike, size * object.Scale.X, duration);
        return false;
    });
}
