#include "battle/heroes/Discharge.h"

#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/enemies/Enemy.h"
#include "save/Tuning.h"

COMPONENT(Discharge);

void Discharge::SetBolt(const Strike& strike) {
    bolt = strike;
    boltCount = 0;
    GetComponent<Bullet>()->OnHit.Connect(*this, &Discharge::OnHit);
}

void Discharge::OnHit(Collider& hitTarget) {
    const bool isEnemy = hitTarget.Owner().FindComponentInParents<Enemy>();
    const bool isLimitReached =
        boltCount > Tuning().LimitLightingBlueSpace;  // the setting does not count the first bolt
    if (!isEnemy || isLimitReached) return;
    boltCount++;
    SpawnBlast(*effLighting, hitTarget.Owner().WorldPosition(), bolt);
}
