// A test scene in which any enemy fights against a training dummy. The dummy counts the hits of the enemy, and can walk
// and strike back.
#include "app/workshop/scenes/TrainingDummy.h"
#include "battle/fight/Factory.h"
#include "battle/fight/Strike.h"
#include "content/Content.h"
#include "content/battle/Hero.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"

COMPONENT(TrainingDummy, Human);

void TrainingDummy::OnWake() {
    // This scene starts without the loading scene, which would load these files. Variant B is the default.
    LoadContent("assets/tables");
    LoadTuning(AbTestVariant::B);
    SpeedMove.Base = Base::Hero[0].SpeedMove;
    Listen(On::ShowAlert, &TrainingDummy::SkipBossAnnouncement);
}

// A boss waits until its announcement ends, but this scene does not show any.
void TrainingDummy::SkipBossAnnouncement(Enemy& boss) { On::HideAlert.Post(boss); }

void TrainingDummy::Update() {
    Human::Update();
    Owner().Position += WalkDirection * (SpeedMove * Time::Delta());
}

void TrainingDummy::Hit(DamageData damage) {
    sa->Flash();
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
    const Object* enemy = FindNearestEnemy();
    if (!enemy || Dmg <= 0) return;
    Pool::Spawn(*spark, World::GetScene()).SetWorldPosition(enemy->WorldPosition());
    enemy->FindComponentInParents<IHit>()->Hit({.Agent = ObjectTag::Hero, .Value = Dmg, .Source = this});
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

namespace {
TrainingDummy& FindTrainingDummy() {
    if (auto* found = World::Find<TrainingDummy>()) return *found;
    throw ScriptError{"this scene has no training dummy"};
}

void SetStrength(ScriptWords& words) {
    TrainingDummy& dummy = FindTrainingDummy();
    dummy.Dmg.Base = float(words.ReadNextNumber());
    dummy.Reach = words.HasMoreWords() ? float(words.ReadNextNumber()) : TrainingDummy::DefaultReach;
}
const ScriptCommand strength("strength DAMAGE [RANGE]",
                             "sets the damage and the range with which the training dummy strikes back", SetStrength);

const ScriptCondition hits("blows NUMBER", "the number of hits that the training dummy has taken",
                           [](ScriptWords& words) {
                               auto comparison = words.ReadComparison();
                               return comparison.Check(double(FindTrainingDummy().Hits.size()));
                           });
}  // namespace
