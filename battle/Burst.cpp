#include "battle/Burst.h"

#include "engine/Pool.h"
#include "engine/World.h"

Overlap& Burst(const Template& effect, Point where, const Strike& strike, float size) {
    auto& blast = *Pool::Spawn<Overlap>(effect, World::Scene());
    blast.Owner().SetWorldPosition(where);
    blast.Owner().Scale = {size, size};
    static_cast<Strike&>(blast) = strike;
    blast.Ray();
    return blast;
}

Overlap& Ignite(const Template& effect, Point where, Strike strike, float size, float seconds) {
    strike.Damage.IsFlame = true;
    Overlap& fire = Burst(effect, where, strike, size);
    Pool::GiveBack(fire.Owner(), seconds);
    return fire;
}
