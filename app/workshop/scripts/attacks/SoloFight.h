#pragma once
#include <string>

#include "app/workshop/scenes/TrainingDummy.h"
#include "app/workshop/scripts/attacks/AttackTracker.h"
#include "app/workshop/scripts/attacks/SignTracker.h"
#include "battle/enemies/Enemy.h"

// How an enemy is placed in front of the training dummy.
struct SoloFightSettings {
    int EnemyId = 0;
    float Distance = 5;        // between the enemy and the dummy at the start
    float MaxHealthShare = 1;  // highest health of the enemy; bosses use some skills only when they are wounded
    bool DiesDuringFight = false;
    static constexpr int DeathStep = 120;  // if the enemy dies during the fight; it has then reached the dummy
};

// A hit by an attack, with the signs that announced it. Steps count from the start of the fight.
struct AttackHit {
    std::string EnemyName;  // component of the enemy
    std::string Attack;     // first animation of the attack
    std::string Object;     // earliest marker, shot or explosion near the dummy, or "-"
    int AttackStep = 0;     // when the enemy's figure started to move or flash, or HitStep if it did not
    int ObjectStep = 0;     // appearance of `Object`, or HitStep if there is none
    int HitStep = 0;
    FIELDS(EnemyName, Attack, Object, AttackStep, ObjectStep, HitStep)

    int GetFirstSignStep() const { return std::min(AttackStep, ObjectStep); }
};

// A fight of one enemy against the training dummy of the scene Bestiary. The same settings always lead to the same
// fight, until the dummy walks. Create it in a forked process, because it changes the scene.
class SoloFight {
public:
    explicit SoloFight(const SoloFightSettings& fightSettings);

    // Simulates one step. Returns whether an attack has hit the dummy. Touching a walking enemy does not count.
    bool SimulateStep();
    int GetStep() const { return step; }
    // Returns how many attacks the enemy has started.
    int GetAttackCount() const { return attacks.GetAttackCount(); }
    // Describes an attack that has hit the dummy in this step.
    AttackHit DescribeHit() const;
    TrainingDummy& Dummy;

private:
    void LimitHealth();
    bool IsHitByAttack(const DamageData& hit);

    const SoloFightSettings settings;
    Ref<Enemy> enemy;
    std::string enemyName;
    int step = 0, lastTouchStep = 0;
    AttackTracker attacks;
    SignTracker signs;
};
