// Blasts, which strike everything in an area: once, once after a delay, or repeatedly. Flames.cpp contains the flames
// that some attacks leave behind.
#include "battle/attacks/Blasts.h"

#include "battle/attacks/SpawnAttack.h"
#include "battle/fight/Flight.h"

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
