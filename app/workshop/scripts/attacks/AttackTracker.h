#pragma once
#include <optional>
#include <string>

class Enemy;

// Follows the animations of an enemy to find out when the enemy starts an attack, and when players can see this.
class AttackTracker {
public:
    // Must be called in each step, because it compares the animation with that of the previous step.
    void Update(const Enemy& enemy, int step);

    // Returns the first animation of the current or latest attack, or "-" if there was none yet.
    const std::string& GetAttackName() const { return attack; }
    int GetAttackCount() const { return attackCount; }
    // Returns the step in which the figure first moved or flashed during this attack. Returns nullopt if it has not.
    std::optional<int> FindFirstVisibleStep() const { return firstVisibleStep; }
    // Whether the enemy is performing an attack other than a bite or a leap.
    bool IsUsingSkill() const;

private:
    // Whether an attack animation belongs to another attack than the current animation. An attack can consist of
    // several animations, such as "Skill1_Start" and "Skill1_End".
    bool StartsNewAttack(const std::string& newAnimation) const;

    std::string attack = "-";
    int attackCount = 0;
    std::optional<int> firstVisibleStep;
    std::string animation;
    int animationStart = 0;    // step
    bool isAttacking = false;  // whether the current animation is part of an attack
};
