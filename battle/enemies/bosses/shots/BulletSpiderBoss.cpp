#include "battle/enemies/bosses/shots/BulletSpiderBoss.h"

#include "battle/attacks/Burst.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

COMPONENT(BulletSpiderBoss, BulletEnemy)

void BulletSpiderBoss::Spit(Point where, float speed) {
    FlyTo(where, speed, [this] { Poison(); });
}

void BulletSpiderBoss::HitEnter2D(Collider&) {
    Pool::Spawn(*collideEff, World::GetScene()).SetWorldPosition(Owner().WorldPosition());
    Poison();
    Pool::Release(Owner());
}

void BulletSpiderBoss::Poison() {
    Overlap& puddle = Burst(*posionSpiderBoss, Owner().WorldPosition(), *this);
    Pool::Release(puddle.Owner(), Tuning().EnemySpiderBoss_TimeToDestroyPoison);
}
