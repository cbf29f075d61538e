// Script commands and conditions for enemies.
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"
#include "framework/Events.h"

namespace {
Factory& Enemies() {
    if (!Factory::S()) throw ScriptError{"there is no battle", true};
    return *Factory::S();
}

Enemy& Living(int id) {
    for (Enemy* enemy : Enemies().GetLivingEnemies())
        if (enemy->Entity->Id == id) return *enemy;
    throw ScriptError{"no such enemy lives"};
}

void Spawn(ScriptWords& words) {
    int id = int(words.ReadNumber());
    float x = float(words.ReadNumber()), y = float(words.ReadNumber());
    Enemy* enemy = Enemies().SpawnEnemy(id, {x, y}, words.HasMore() ? -float(words.ReadNumber()) : 0);
    if (!enemy) throw ScriptError{"there is no such enemy"};
    if (enemy->Entity->Rarity == MonsterRarity::Boss) On::SpawnBoss.Post(*enemy);
}
const ScriptCommand enemy(
    "enemy ID X Y [WEAKER]",
    "spawns an enemy at a position; WEAKER reduces its health by this share, or increases it if negative", Spawn);

void Wound(ScriptWords& words) {
    Enemy& enemy = Living(int(words.ReadNumber()));
    enemy.Hit({.Agent = ObjectTag::Hero, .Value = enemy.MaxHp * float(words.ReadNumber()), .Source = Player::S()});
}
const ScriptCommand wound("wound ID SHARE", "removes a share of an enemy's health: wound 32 .25", Wound);

void Suffer(ScriptWords& words) {
    std::string what = words.ReadText();
    for (Enemy* enemy : Enemies().GetLivingEnemies()) {
        if (what == "ice") enemy->Freeze(2, ObjectTag::Hero);
        if (what == "stars") enemy->Stun(2);
        if (what == "fire") enemy->Burn(1, nullptr);
    }
}
const ScriptCommand suffer("suffer ice|stars|fire", "freezes, stuns or burns all enemies", Suffer);

const ScriptCommand clearEnemies("clear enemies", "removes all enemies", [](ScriptWords&) { Enemies().Clear(); });

const ScriptCondition foes("foes NUMBER", "the number of living enemies", [](ScriptWords& words) {
    auto compare = words.ReadComparison();
    return compare(double(Enemies().GetLivingEnemies().size()));
});

ScriptResult PlaceOfFirst(ScriptWords& words) {
    std::string axis = words.ReadText();
    auto compare = words.ReadComparison();
    if (axis != "X" && axis != "Y") throw ScriptError{"a place has no " + axis};
    if (!Factory::S() || Factory::S()->GetLivingEnemies().empty()) throw ScriptError{"no enemy lives"};
    Point place = Factory::S()->GetLivingEnemies().front()->Position();
    return compare(double(axis == "X" ? place.X : place.Y));
}
const ScriptCondition foe("foe X|Y NUMBER", "a coordinate of the oldest living enemy: foe Y < -8", PlaceOfFirst);

ScriptResult Health(ScriptWords& words) {
    const Enemy& enemy = Living(int(words.ReadNumber()));
    return words.ReadComparison()(std::round(100 * enemy.Hp / enemy.MaxHp));
}
const ScriptCondition health("health ID PERCENT", "the remaining health of an enemy: health 45 = 75", Health);

ScriptResult DoesMove(ScriptWords& words) {
    std::string move = words.ReadText(), moves;
    for (Enemy* enemy : Enemies().GetLivingEnemies()) moves += enemy->sa->GetMove() + " ";
    return {(" " + moves).find(" " + move + " ") != std::string::npos, moves};
}
const ScriptCondition doing("move NAME", "an enemy is playing this animation: move Skill2", DoesMove);
}  // namespace
