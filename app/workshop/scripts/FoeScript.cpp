// Script commands and conditions for enemies.
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/script/Script.h"
#include "framework/Events.h"
#include "save/Search.h"

namespace {
// Returns the factory of the current battle, which creates its enemies and knows them all.
Factory& GetFactory() {
    // This error is marked temporary, unlike the ones below for an unknown ID, effect or axis: a
    // battle can still begin, while a wrong word in the script stays wrong.
    if (!Factory::GetCurrent()) throw ScriptError{.Message = "there is no battle", .IsTemporary = true};
    return *Factory::GetCurrent();
}

// Several living enemies can share an ID. The first match in the factory's list is returned, which
// is the one that appeared first. A missing enemy raises an error instead of a null result, so
// callers can use the reference at once.
Enemy& GetLivingEnemy(int id) {
    for (Enemy* enemy : GetFactory().GetLivingEnemies())
        if (enemy->Entity->Id == id) return *enemy;
    throw ScriptError{"no such enemy lives"};
}

// Each read consumes the next word of the script, so these statements must stay in the order of
// the command's arguments.
void SpawnEnemy(ScriptWords& words) {
    const int id = int(words.ReadNextNumber());
    const float x = float(words.ReadNextNumber());
    const float y = float(words.ReadNextNumber());
    const float healthReduction = words.HasMoreWords() ? float(words.ReadNextNumber()) : 0;
    // The script gives a reduction but the factory takes a bonus, so the sign flips: WEAKER .25
    // becomes a bonus of -.25, and -.5 becomes +.5.
    const float healthBonus = -healthReduction;
    Enemy* enemy = GetFactory().SpawnEnemy(id, {x, y}, healthBonus);
    if (!enemy) throw ScriptError{"there is no such enemy"};
    // The event takes a reference, so it must come after the null check.
    if (enemy->Entity->Rarity == MonsterRarity::Boss) On::SpawnBoss.Post(*enemy);
}
const ScriptCommand enemyCommand(
    "enemy ID X Y [WEAKER]",
    "spawns an enemy at a position; WEAKER reduces its health by this share, or increases it if negative", SpawnEnemy);

void WoundEnemy(ScriptWords& words) {
    Enemy& enemy = GetLivingEnemy(int(words.ReadNextNumber()));
    const float healthShare = float(words.ReadNextNumber());
    // The share refers to the maximum health, not to what is left: with a maximum of 200, a share
    // of .25 makes a hit of 50, even if the enemy has already lost health. The hit counts as the
    // player's.
    enemy.Hit({.Agent = ObjectTag::Hero, .Value = enemy.MaxHp * healthShare, .Source = GetPlayer()});
}
const ScriptCommand woundCommand("wound ID SHARE", "removes a share of an enemy's health: wound 32 .25", WoundEnemy);

constexpr float EffectDuration = 2;  // seconds

void FreezeEnemy(Enemy& enemy) { enemy.Freeze(EffectDuration, ObjectTag::Hero); }
void StunEnemy(Enemy& enemy) { enemy.Stun(EffectDuration); }
void BurnEnemy(Enemy& enemy) {
    constexpr float damageFactor = 1;
    enemy.Burn(damageFactor, /*attacker=*/nullptr);
}

// The names that test scripts use for the effects.
const std::map<std::string, void (*)(Enemy&)> effects = {
    {"ice", FreezeEnemy}, {"stars", StunEnemy}, {"fire", BurnEnemy}};

// The name is looked up before the factory is needed, so a misspelled effect is reported even
// without a battle. If no enemy lives, the command does nothing and raises no error.
void ApplyEffect(ScriptWords& words) {
    const std::string effectName = words.ReadNextText();
    const auto* applyEffect = FindValue(effects, effectName);
    if (!applyEffect) throw ScriptError{"there is no effect " + effectName};
    // FindValue returns a pointer to the map's value, which is itself a function pointer, hence
    // the extra dereference.
    for (Enemy* enemy : GetFactory().GetLivingEnemies()) (*applyEffect)(*enemy);
}
const ScriptCommand sufferCommand("suffer ice|stars|fire", "freezes, stuns or burns all enemies", ApplyEffect);

void ClearEnemies(ScriptWords&) { GetFactory().Clear(); }
const ScriptCommand clearCommand("clear enemies", "removes all enemies", ClearEnemies);

ScriptResult CompareEnemyCount(ScriptWords& words) {
    const auto comparison = words.ReadComparison();
    return comparison.Check(double(GetFactory().GetLivingEnemies().size()));
}
const ScriptCondition foesCondition("foes NUMBER", "the number of living enemies", CompareEnemyCount);

const Enemy& GetOldestEnemy() {
    const std::vector<Enemy*> enemies = GetFactory().GetLivingEnemies();  // in order of appearance
    if (enemies.empty()) throw ScriptError{"no enemy lives"};
    return *enemies.front();
}

ScriptResult CompareCoordinate(ScriptWords& words) {
    const std::string axis = words.ReadNextText();
    const auto comparison = words.ReadComparison();
    // Checked before the enemy is looked up, so that a wrong axis is reported as such even when no
    // enemy lives.
    if (axis != "X" && axis != "Y") throw ScriptError{"there is no coordinate " + axis};
    const Point position = GetOldestEnemy().Position();
    return comparison.Check(double(axis == "X" ? position.X : position.Y));
}
const ScriptCondition foeCondition("foe X|Y NUMBER", "a coordinate of the oldest living enemy: foe Y < -8",
                                   CompareCoordinate);

ScriptResult CompareHealth(ScriptWords& words) {
    const Enemy& enemy = GetLivingEnemy(int(words.ReadNextNumber()));
    // Rounds to whole percents so that scripts can compare with "=": 149 of 200 health is 74.5 and
    // counts as 75. A dead enemy has no percentage, because the lookup above fails for it.
    return words.ReadComparison().Check(std::round(100 * enemy.Hp / enemy.MaxHp));
}
const ScriptCondition healthCondition("health ID PERCENT", "the remaining health of an enemy: health 45 = 75",
                                      CompareHealth);

ScriptResult IsAnyEnemyPlayingAnimation(ScriptWords& words) {
    const std::string expectedAnimation = words.ReadNextText();
    bool isAnyPlaying = false;
    std::string currentAnimations;
    for (const Enemy* enemy : GetFactory().GetLivingEnemies()) {
        const std::string animation = enemy->GetFigure()->GetAnimationName();
        if (animation == expectedAnimation) isAnyPlaying = true;
        // The loop goes on after a match, so that the result lists the animations of all living
        // enemies. Without enemies, the condition is false and the list is empty.
        currentAnimations += animation + " ";
    }
    return {.IsTrue = isAnyPlaying, .Actual = currentAnimations};
}
const ScriptCondition moveCondition("move NAME", "an enemy is playing this animation: move Skill2",
                                    IsAnyEnemyPlayingAnimation);
}  // namespace
