// Script commands and conditions for enemies.
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"
#include "framework/Events.h"

namespace {
Factory& GetFactory() {
    if (!Factory::GetCurrent()) throw ScriptError{"there is no battle", true};
    return *Factory::GetCurrent();
}

Enemy& GetLivingEnemy(int id) {
    for (Enemy* enemy : GetFactory().GetLivingEnemies())
        if (enemy->Entity->Id == id) return *enemy;
    throw ScriptError{"no such enemy lives"};
}

void SpawnEnemy(ScriptWords& words) {
    int id = int(words.ReadNumber());
    float x = float(words.ReadNumber()), y = float(words.ReadNumber());
    Enemy* enemy = GetFactory().SpawnEnemy(id, {x, y}, words.HasMoreWords() ? -float(words.ReadNumber()) : 0);
    if (!enemy) throw ScriptError{"there is no such enemy"};
    if (enemy->Entity->Rarity == MonsterRarity::Boss) On::SpawnBoss.Post(*enemy);
}
const ScriptCommand enemyCommand(
    "enemy ID X Y [WEAKER]",
    "spawns an enemy at a position; WEAKER reduces its health by this share, or increases it if negative", SpawnEnemy);

void WoundEnemy(ScriptWords& words) {
    Enemy& enemy = GetLivingEnemy(int(words.ReadNumber()));
    enemy.Hit({.Agent = ObjectTag::Hero, .Value = enemy.MaxHp * float(words.ReadNumber()), .Source = Player::S()});
}
const ScriptCommand woundCommand("wound ID SHARE", "removes a share of an enemy's health: wound 32 .25", WoundEnemy);

void ApplyEffect(ScriptWords& words) {
    std::string effect = words.ReadText();
    for (Enemy* enemy : GetFactory().GetLivingEnemies()) {
        if (effect == "ice") enemy->Freeze(2, ObjectTag::Hero);
        if (effect == "stars") enemy->Stun(2);
        if (effect == "fire") enemy->Burn(1, nullptr);
    }
}
const ScriptCommand suffer("suffer ice|stars|fire", "freezes, stuns or burns all enemies", ApplyEffect);

const ScriptCommand clearEnemies("clear enemies", "removes all enemies", [](ScriptWords&) { GetFactory().Clear(); });

const ScriptCondition foes("foes NUMBER", "the number of living enemies", [](ScriptWords& words) {
    auto compare = words.ReadComparison();
    return compare(double(GetFactory().GetLivingEnemies().size()));
});

ScriptResult CompareCoordinate(ScriptWords& words) {
    std::string axis = words.ReadText();
    auto compare = words.ReadComparison();
    if (axis != "X" && axis != "Y") throw ScriptError{"there is no coordinate " + axis};
    if (!Factory::GetCurrent() || Factory::GetCurrent()->GetLivingEnemies().empty())
        throw ScriptError{"no enemy lives"};
    Point position = Factory::GetCurrent()->GetLivingEnemies().front()->Position();
    return compare(double(axis == "X" ? position.X : position.Y));
}
const ScriptCondition foe("foe X|Y NUMBER", "a coordinate of the oldest living enemy: foe Y < -8", CompareCoordinate);

ScriptResult CompareHealth(ScriptWords& words) {
    const Enemy& enemy = GetLivingEnemy(int(words.ReadNumber()));
    return words.ReadComparison()(std::round(100 * enemy.Hp / enemy.MaxHp));
}
const ScriptCondition health("health ID PERCENT", "the remaining health of an enemy: health 45 = 75", CompareHealth);

ScriptResult IsPlayingAnimation(ScriptWords& words) {
    std::string animation = words.ReadText(), animations;
    for (Enemy* enemy : GetFactory().GetLivingEnemies()) animations += enemy->sa->GetAnimationName() + " ";
    return {(" " + animations).find(" " + animation + " ") != std::string::npos, animations};
}
const ScriptCondition moveCondition("move NAME", "an enemy is playing this animation: move Skill2", IsPlayingAnimation);
}  // namespace
