#include "battle/attacks/Burst.h"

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
    Grown::Show(blast.Owner(), strike.Level);
    return blast;
}
}  // namespace

Overlap& Burst(const Template& effect, Point where, const Strike& strike, float size) {
    Overlap& blast = Place(effect, where, strike, size);
    blast.Ray();
    return blast;
}

void BurstAfter(float seconds, const Template& effect, Point where, const Strike& strike, float size) {
    Overlap& blast = Place(effect, where, strike, size);
    blast.Delay = seconds;
    blast.Ray();
}

Overlap& BurstOn(Object& carrier, const Template& effect, const Strike& strike, float size) {
    Overlap& blast = Burst(effect, carrier.WorldPosition(), strike, size);
    GoWith(blast.Owner(), carrier);
    return blast;
}

Overlap& Ignite(const Template& effect, Point where, Strike strike, float size, float seconds) {
    strike.Damage.IsFlame = true;
    strike.Damage.RateCrit = 0;
    strike.ToHero = Pool::GetSample(effect).FindInChildren<Overlap>()->ToHero;
    Overlap& fire = Place(effect, where, strike, size);
    if (strike.Agent == ObjectTag::Hero) {
        fire.Sees = StruckLayersWithDecoys;
        fire.Only = StruckTagsWithDecoys;
    }
    fire.Every = Tuning().CooldownFire;
    fire.RayWithBattle();
    Pool::Release(fire.Owner(), seconds);
    return fire;
}

void IgniteAfter(Overlap& blast, const Template& effect, const Strike& strike, float size, float seconds) {
    Object& o = blast.Owner();
    constexpr float moment = .3f;  // for others that were set off with it
    Animate(o, {.Seconds = blast.Delay + moment}, [](float) {}).OnComplete([=, &o, &effect] {
        Ignite(effect, o.WorldPosition(), strike, size, seconds);
    });
}

Tween IgniteBehind(Object& o, const Template& effect, const Strike& strike, float stretch, float size, float seconds) {
    return RunEveryStep(o, [=, &o, &effect, last = o.WorldPosition()]() mutable {
        Point here = o.WorldPosition();
        if (Distance(here, last) < stretch) return false;
        last = here;
        Ignite(effect, here, strike, size * o.Scale.X, seconds);
        return false;
    });
}
