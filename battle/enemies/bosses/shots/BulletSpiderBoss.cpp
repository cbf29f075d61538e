#include "battle/enemies/bosses/shots/BulletSpiderBoss.h"

#include "battle/attacks/Blasts.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

COMPONENT(BulletSpiderBoss, BulletEnemy);

void BulletSpiderBoss::FlyAndSpawnPoison(Point position, float speed) {
    FlyTo(position, speed, [this] { SpawnPoisonPuddle(); });
}

void BulletSpiderBoss::HitEnter2D(Collider&) {
    Pool::Spawn(*collideEff, World::GetScene()).SetWorldPosition(Owner().WorldPosition());
    SpawnPoisonPuddle();
    Pool::Release(Owner());
}

void BulletSpiderBoss::SpawnPoisonPuddle() {
    Overlap& puddle = SpawnBlast(*posionSpiderBoss, Owner().WorldPosition(), *this);
    Pool::ReleaseAfter(puddle.Owner(), Tuning().EnemySpiderBoss_TimeToDestroyPoison);
}
