// A test scene in which any enemy fights against a training dummy.
#include "battle/fight/Factory.h"
#include "battle/fight/Human.h"
#include "battle/fight/Strike.h"
#include "content/Content.h"
#include "engine/script/Script.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// A training dummy that cannot die and strikes back at the nearest enemy within `Reach`.
class TrainingDummy : public Human {
public:
    static constexpr float DefaultReach = 2.5f;
    float Reach = DefaultReach;
    const Template* spark = nullptr;
    FIELDS_AFTER(Human, Reach, spark)

    void Hit(DamageData damage) override {
        sa->Flash();
        HitCount++;
    }
    int HitCount = 0;

private:
    void OnWake() override {
        LoadContent("assets/tables");  // needed because this scene starts without the loading scene
        LoadTuning(AbTestVariant::B);
        Listen(On::ShowAlert, &TrainingDummy::OnShowAlert);
    }
    void OnShowAlert(Enemy& boss) { On::HideAlert.Post(boss); }
    void OnStart() override { Run(StrikeRepeatedly()); }
    Routine StrikeRepeatedly() {
        constexpr double strikeInterval = .35;  // seconds
        for (;;) {
            StrikeNearestEnemy();
            co_await Seconds(strikeInterval);
        }
    }
    void StrikeNearestEnemy() {
        const Object* enemy = FindNearestEnemy();
        if (!enemy || Dmg <= 0) return;
        Pool::Spawn(*spark, World::GetScene()).SetWorldPosition(enemy->WorldPosition());
        enemy->FindComponentInParents<IHit>()->Hit({.Agent = ObjectTag::Hero, .Value = Dmg, .Source = this});
    }
    // Returns nullptr if no enemy is within `Reach`.
    const Object* FindNearestEnemy() {
        const Point position = Owner().WorldPosition();
        const Shape area = Shape::MakeCircle(position, Reach);
        const std::vector<Collider*> enemies = FindAttackTargets(area, this, LayerInt::HitEnemy, ObjectTag::Enemy);
        if (enemies.empty()) return nullptr;
        const Collider* nearestEnemy = *std::ranges::min_element(enemies, {}, [&](const Collider* enemy) {
            return SquaredDistance(enemy->Owner().WorldPosition(), position);
        });
        return &nearestEnemy->Owner();
    }
};
COMPONENT(TrainingDummy, Human);

TrainingDummy& FindTrainingDummy() {
    if (auto* found = World::Find<TrainingDummy>()) return *found;
    throw ScriptError{"this scene has no training dummy"};
}

void SetStrength(ScriptWords& words) {
    FindTrainingDummy().Dmg.Base = float(words.ReadNextNumber());
    FindTrainingDummy().Reach = words.HasMoreWords() ? float(words.ReadNextNumber()) : TrainingDummy::DefaultReach;
}
const ScriptCommand strength("strength DAMAGE [RANGE]",
                             "sets the damage and the range with which the training dummy strikes back", SetStrength);

const ScriptCondition blows("blows NUMBER", "the number of hits that the training dummy has taken",
                            [](ScriptWords& words) {
                                auto compare = words.ReadComparison();
                                return compare(double(FindTrainingDummy().HitCount));
                            });
}  // namespace
