// The training dummy of the scene Bestiary. It counts the hits that it takes, walks in a given direction, and strikes
// the nearest enemy in regular intervals.
#include "app/workshop/scenes/TrainingDummy.h"

#include "battle/fight/Factory.h"
#include "battle/fight/Strike.h"
#include "content/battle/Hero.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

COMPONENT(TrainingDummy, Human);

TrainingDummy& TrainingDummy::GetCurrent() {
    if (auto* dummy = World::Find<TrainingDummy>()) return *dummy;
    throw ScriptError{"this scene has no training dummy"};
}

void TrainingDummy::OnWake() { SpeedMove.Base = Base::Hero[0].SpeedMove; }

void TrainingDummy::OnStart() { Run(StrikeRepeatedly()); }

void TrainingDummy::Update() {
    Human::Update();
    Owner().Position += WalkDirection * (SpeedMove * Time::Delta());
}

void TrainingDummy::Hit(DamageData damage) {
    GetFigure()->Flash();
    Hits.push_back(damage);
}

Routine TrainingDummy::StrikeRepeatedly() {
    constexpr double strikeInterval = .35;  // seconds
    for (;;) {
        StrikeNearestEnemy();
        co_await Seconds(strikeInterval);
    }
}

void TrainingDummy::StrikeNearestEnemy() {
    const float damage = Dmg;
    const Object* enemy = FindNearestEnemy();
    if (!enemy || damage <= 0) return;
    Pool::Spawn(*spark, World::GetScene()).SetWorldPosition(enemy->WorldPosition());
    enemy->FindComponentInParents<IHit>()->Hit({.Agent = ObjectTag::Hero, .Value = damage, .Source = this});
}

const Object* TrainingDummy::FindNearestEnemy() {
    const Point position = Owner().WorldPosition();
    const Shape area = Shape::MakeCircle(position, Reach);
    const std::vector<Collider*> enemies = FindAttackTargets(area, this, LayerInt::HitEnemy, ObjectTag::Enemy);
    if (enemies.empty()) return nullptr;
    const Collider* nearestEnemy = *std::ranges::min_element(
        enemies, {}, [&](const Collider* enemy) { return SquaredDistance(enemy->Owner().WorldPosition(), position); });
    return &nearestEnemy->Owner();
}
