#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "app/workshop/scenes/TrainingDummy.h"
#include "battle/enemies/Enemy.h"

// How an enemy is placed in front of the training dummy.
struct SoloFightSettings {
    int EnemyId = 0;
    float Distance = 5;     // between the enemy and the dummy at the start
    float HealthShare = 1;  // highest health of the enemy; 0 = the enemy dies at `DeathStep`, next to the dummy
    static constexpr int DeathStep = 120;
};

// A hit by an attack, with the signs that announced it. Steps count from the start of the fight.
struct AttackHit {
    std::string EnemyName;  // component of the enemy
    std::string Attack;     // first animation of the attack
    std::string Object;     // earliest marker, shot or explosion near the dummy, or "-"
    int AttackStep = 0;     // when the enemy's figure started to move or flash, or HitStep if it did not
    int ObjectStep = 0;     // appearance of `Object`, or HitStep if there is none
    int HitStep = 0;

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
    int GetAttackCount() const { return attackCount; }
    // Describes an attack that has hit the dummy in this step.
    AttackHit DescribeHit() const;
    TrainingDummy& Dummy;

private:
    // An object that has appeared in the scene during the fight, such as a marker or a shot.
    struct Sign {
        std::string Name;
        Point Position;
        int FirstStep = 0, LastStep = 0;
        int DangerousSteps = 0;  // after `FirstStep`
        bool IsWarningStrip = false;
        bool IsDangerousAt(int step) const { return step - FirstStep <= DangerousSteps; }
    };

    void LimitHealth();
    void UpdateAttack();
    // Whether this animation is the start of another attack. An attack can consist of several animations, such as
    // "Skill1_Start" and "Skill1_End".
    bool StartsNewAttack(const std::string& newAnimation) const;
    // Whether the enemy can attack during this animation. A frog attacks while it moves: it strikes where it lands.
    bool IsAttackAnimation(const std::string& name) const;
    // Whether players can see that the enemy attacks. Some animations do not move the figure at first.
    bool IsAnimationNoticeable() const;
    void UpdateSigns();
    void RememberSign(const Object& object, Point position);
    // Returns the active flames and beams that are part of the enemy.
    std::vector<const Object*> FindCarriedWeapons() const;
    bool IsHitByAttack(const DamageData& hit);

    const SoloFightSettings settings;
    Ref<Enemy> enemy;
    std::set<const Object*> initialObjects;
    std::map<const Object*, Sign> signs;
    std::string enemyName, animation, attack = "-";
    bool isAttacking = false;
    int step = 0, attackCount = 0, animationStep = 0, lastTouchStep = 0;
    std::optional<int> noticeableStep;  // refers to the current or latest attack
};
