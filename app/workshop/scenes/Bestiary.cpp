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
// A training dummy that survives all hits and strikes back at the nearest enemy within `Reach`.
class Scarecrow : public Human {
public:
    static constexpr float UsualReach = 2.5f;
    float Reach = UsualReach;
    const Template* spark = nullptr;
    FIELDS_AFTER(Human, Reach, spark)

    void Hit(DamageData damage) override {
        sa->Flash();
        Taken++;
    }
    int Taken = 0;

private:
    void OnWake() override {
        LoadContent("assets/tables");  // this scene starts without the loading scene
        LoadTuning(ContentVariant::B);
        Listen(On::ShowAlert, &Scarecrow::OnShowAlert);
    }
    void OnShowAlert(Enemy& boss) { On::HideAlert.Post(boss); }
    void OnStart() override { Run(Striking()); }
    Routine Striking() {
        for (;; co_await Seconds(.35)) {
            Point here = Owner().WorldPosition();
            auto near = FindAttackTargets(Shape::Circle(here, Reach), nullptr, LayerInt::HitEnemy, ObjectTag::Enemy);
            if (Dmg <= 0 || near.empty()) continue;
            auto* who = *std::ranges::min_element(
                near, {}, [&](Collider* c) { return SquaredDistance(c->Owner().WorldPosition(), here); });
            Pool::Spawn(*spark, World::GetScene()).SetWorldPosition(who->Owner().WorldPosition());
            who->Owner().FindInParents<IHit>()->Hit({.Agent = ObjectTag::Hero, .Value = Dmg, .Source = this});
        }
    }
};
COMPONENT(Scarecrow, Human)

Scarecrow& Straw() {
    if (auto* found = World::Find<Scarecrow>()) return *found;
    throw ScriptError{"this scene has no scarecrow"};
}

void StrikeBack(ScriptWords& words) {
    Straw().Dmg.Base = float(words.ReadNumber());
    Straw().Reach = words.HasMore() ? float(words.ReadNumber()) : Scarecrow::UsualReach;
}
const ScriptCommand strength("strength DAMAGE [RANGE]",
                             "sets the damage and the range with which the training dummy strikes back", StrikeBack);

const ScriptCondition taken("blows NUMBER", "the number of hits that the training dummy has taken",
                            [](ScriptWords& words) {
                                auto compare = words.ReadComparison();
                                return compare(double(Straw().Taken));
                            });
}  // namespace
