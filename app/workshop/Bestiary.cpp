// Where every kind of enemy can be looked at while it fights a hero of straw.
#include "battle/fight/Factory.h"
#include "battle/fight/Strike.h"
#include "content/Content.h"
#include "engine/script/Script.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// Stands where it is, takes every blow, and strikes back at the nearest one in its reach.
class Scarecrow : public Component, public IHit {
public:
    // As long as this is 0, it takes blows but gives none back. The strength command sets it.
    float Dmg = 0, Reach = 2.5f;
    Puppet* sa = nullptr;
    const Template* spark = nullptr;
    FIELDS(Dmg, Reach, sa, spark)

    void Hit(DamageData damage) override {
        // The damage itself is ignored: a blow of 1 and one of 1000 both flash once and count as
        // one.
        sa->Flash();
        Taken++;
    }
    // Counts blows since the scarecrow was made. Nothing here sets it back, so a script that asks
    // twice gets the sum.
    int Taken = 0;

private:
    void OnWake() override {
        LoadContent("assets/tables");  // this scene begins without the game's splash
        LoadTuning(ContentVariant::B);
        Listen(On::ShowAlert, &Scarecrow::OnShowAlert);
    }
    // Answers the alert for a boss at once by posting the event that hides it.
    void OnShowAlert(Enemy& boss) { On::HideAlert.Post(boss); }
    void OnStart() override { Run(Striking()); }
    // The wait stands in the loop's head, so that continue passes through it too. In the body, an
    // idle scarecrow would skip it and spin forever within one step.
    Routine Striking() {
        for (;; co_await Seconds(.35)) {
            Point here = Owner().WorldPosition();
            auto near = FindTargets(Shape::Circle(here, Reach), nullptr, LayerInt::HitEnemy, ObjectTag::Enemy);
            if (Dmg <= 0 || near.empty()) continue;
            // Needs at least one target, which the check above ensures. Squared distances give the
            // same order as real ones.
            auto* who = *std::ranges::min_element(
                near, {}, [&](Collider* c) { return SqrDistance(c->Owner().WorldPosition(), here); });
            // Placed before the blow, while the target is still as it was found.
            Pool::Spawn(*spark, World::Scene()).SetWorldPosition(who->Owner().WorldPosition());
            // The collider may sit on a part of the enemy, so the receiver of the blow is looked
            // up from there.
            who->Owner().GetAbove<IHit>()->Hit({.Agent = ObjectTag::Hero, .Value = Dmg});
        }
    }
};
COMPONENT(Scarecrow)

Scarecrow& Straw() {
    if (auto* found = World::Find<Scarecrow>()) return *found;
    throw ScriptFault{"this scene has no scarecrow"};
}

Factory& Enemies() {
    if (!Factory::S()) throw ScriptFault{"there is no battle", true};
    return *Factory::S();
}

// WEAKER is negated: "enemy 3 1 2 50" spawns kind 3 at (1, 2) with -50 as its last argument, and
// without the word it is 0.
const ScriptCommand enemy("enemy ID X Y [WEAKER]", "lets one appear there; in the bestiary", [](ScriptWords& words) {
    int id = int(words.Number());
    // Each word is read once and in order, so x has to come before y.
    float x = float(words.Number()), y = float(words.Number());
    Enemy* one = Enemies().SpawnEnemy(id, {x, y}, words.More() ? -float(words.Number()) : 0);
    if (!one) throw ScriptFault{"there is no such enemy"};
    if (one->Entity->Rarity == MonsterRarity::Boss) On::SpawnBoss.Post(*one);
});
const ScriptCommand strength("strength DAMAGE [REACH]", "how hard the scarecrow strikes back, and how far",
                             [](ScriptWords& words) {
                                 Straw().Dmg = float(words.Number());
                                 // Leaving out REACH sets it back to 2.5 and does not keep an
                                 // earlier value.
                                 Straw().Reach = words.More() ? float(words.Number()) : 2.5f;
                             });
const ScriptCommand suffer("suffer ice|stars|fire", "freezes, stuns or burns all of them", [](ScriptWords& words) {
    std::string what = words.Text();
    for (Enemy* e : Enemies().Living()) {
        if (what == "ice") e->Freeze({ObjectTag::Hero, 2});
        if (what == "stars") e->Stun({ObjectTag::Hero, 2});
        if (what == "fire") e->Burn({ObjectTag::Hero});
    }
});
const ScriptCommand clearEnemies("clear enemies", "all of them go", [](ScriptWords&) { Enemies().Clear(); });

const ScriptQuestion taken("blows NUMBER", "the scarecrow has taken so many", [](ScriptWords& words) {
    auto compare = words.Comparison();
    return compare(double(Straw().Taken));
});
const ScriptQuestion living("foes NUMBER", "so many enemies live", [](ScriptWords& words) {
    auto compare = words.Comparison();
    return compare(double(Enemies().Living().size()));
});
const ScriptQuestion made("made TEMPLATE NUMBER", "so many of these are in the scene", [](ScriptWords& words) {
    const Template* source = Template::Find(words.Text());
    if (!source) throw ScriptFault{"there is no such template"};
    int count = 0;
    // Adds 1 for each match. Inactive objects are left out, and templates are compared by address,
    // not by name.
    World::Scene().ForEach([&](Object& o) { count += o.IsActive() && o.Source == source; });
    auto compare = words.Comparison();
    return compare(double(count));
});
const ScriptQuestion doing("move NAME", "one of them does it just now: move Skill2", [](ScriptWords& words) {
    // Spaces around the names make whole words match: in " Idle Skill2 ", Skill2 is found but
    // Skill is not. The list of moves goes along with the answer.
    std::string move = words.Text(), moves;
    for (Enemy* e : Enemies().Living()) moves += e->sa->Move() + " ";
    return ScriptAnswer{(" " + moves).find(" " + move + " ") != std::string::npos, moves};
});
}  // namespace
