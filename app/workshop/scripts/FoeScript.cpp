// What scripts do to the enemies of a battle, and ask about them.
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"
#include "framework/Events.h"

namespace {
Factory& Enemies() {
    if (!Factory::S()) throw ScriptFault{"there is no battle", true};
    return *Factory::S();
}

Enemy& Living(int id) {
    for (Enemy* enemy : Enemies().Living())
        if (enemy->Entity->Id == id) return *enemy;
    throw ScriptFault{"no such enemy lives"};
}

void Spawn(ScriptWords& words) {
    int id = int(words.Number());
    float x = float(words.Number()), y = float(words.Number());
    Enemy* enemy = Enemies().SpawnEnemy(id, {x, y}, words.More() ? -float(words.Number()) : 0);
    if (!enemy) throw ScriptFault{"there is no such enemy"};
    if (enemy->Entity->Rarity == MonsterRarity::Boss) On::SpawnBoss.Post(*enemy);
}
const ScriptCommand enemy("enemy ID X Y [WEAKER]", "lets one appear there; in the bestiary", Spawn);

void Wound(ScriptWords& words) {
    Enemy& enemy = Living(int(words.Number()));
    enemy.Hit({.Agent = ObjectTag::Hero, .Value = enemy.MaxHp * float(words.Number()), .Source = Player::S()});
}
const ScriptCommand wound("wound ID SHARE", "the player takes that share of an enemy's health: wound 32 .25", Wound);

void Suffer(ScriptWords& words) {
    std::string what = words.Text();
    for (Enemy* enemy : Enemies().Living()) {
        if (what == "ice") enemy->Freeze(2, ObjectTag::Hero);
        if (what == "stars") enemy->Stun(2);
        if (what == "fire") enemy->Burn(1, nullptr);
    }
}
const ScriptCommand suffer("suffer ice|stars|fire", "freezes, stuns or burns all of them", Suffer);

const ScriptCommand clearEnemies("clear enemies", "all of them go", [](ScriptWords&) { Enemies().Clear(); });

const ScriptQuestion foes("foes NUMBER", "so many enemies live", [](ScriptWords& words) {
    auto compare = words.Comparison();
    return compare(double(Enemies().Living().size()));
});

ScriptAnswer PlaceOfFirst(ScriptWords& words) {
    std::string axis = words.Text();
    auto compare = words.Comparison();
    if (axis != "X" && axis != "Y") throw ScriptFault{"a place has no " + axis};
    if (!Factory::S() || Factory::S()->Living().empty()) throw ScriptFault{"no enemy lives"};
    Point place = Factory::S()->Living().front()->Position();
    return compare(double(axis == "X" ? place.X : place.Y));
}
const ScriptQuestion foe("foe X|Y NUMBER", "where the enemy stands who has been there longest: foe Y < -8",
                         PlaceOfFirst);

ScriptAnswer Health(ScriptWords& words) {
    const Enemy& enemy = Living(int(words.Number()));
    return words.Comparison()(std::round(100 * enemy.Hp / enemy.MaxHp));
}
const ScriptQuestion health("health ID NUMBER", "that enemy has so many percent left: health 45 = 75", Health);

ScriptAnswer DoesMove(ScriptWords& words) {
    std::string move = words.Text(), moves;
    for (Enemy* enemy : Enemies().Living()) moves += enemy->sa->Move() + " ";
    return {(" " + moves).find(" " + move + " ") != std::string::npos, moves};
}
const ScriptQuestion doing("move NAME", "one of them does it just now: move Skill2", DoesMove);
}  // namespace
