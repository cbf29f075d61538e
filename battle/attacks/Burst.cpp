#include "battle/attacks/Burst.h"

#include "battle/fight/Flight.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

Overlap& Burst(const Template& effect, Point where, const Strike& strike, float size) {
    auto& blast = *Pool::Spawn<Overlap>(effect, World::Scene());
    blast.Owner().SetWorldPosition(where);
    blast.Owner().Scale = {size, size};
    static_cast<Strike&>(blast) = strike;
    blast.Ray();
    return blast;
}

Overlap& BurstOn(Object& carrier, const Template& effect, const Strike& strike, float size) {
    Overlap& blast = Burst(effect, carrier.WorldPosition(), strike, size);
    GoWith(blast.Owner(), carrier);
    return blast;
}

Overlap& Ignite(const Template& effect, Point where, Strike strike, float size, float seconds) {
    strike.Damage.IsFlame = true;
    Overlap& fire = Burst(effect, where, strike, size);
    if (strike.Agent == ObjectTag::Hero) {
        fire.Sees = FightersAndDecoys;
        fire.Only = FighterAndDecoyTags;
    }
    Pool::GiveBack(fire.Owner(), seconds);
    return fire;
}

Tween IgniteBehind(Object& o, const Template& effect, const Strike& strike, float stretch, float size, float seconds) {
    return Repeat(o, [=, &o, &effect, last = o.WorldPosition()]() mutable {
        Point here = o.WorldPosition();
        if (Distance(here, last) >= stretch) Ignite(effect, last = here, strike, size * o.Scale.X, seconds);
        return false;
    });
}
