#include "app/workshop/scripts/attacks/AttackTracker.h"

#include <cmath>

#include "battle/enemies/Enemy.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"

namespace {
bool IsMovement(const std::string& animation) { return animation.starts_with("Move"); }

// Whether the enemy can attack during this animation. A frog attacks while it moves: it strikes where it lands.
bool IsAttackAnimation(const Enemy& enemy, const std::string& animation) {
    if (animation.empty() || animation == "Idle" || animation == "Spawn") return false;
    if (!IsMovement(animation)) return true;
    const FigureAnimation* movement = enemy.sa->puppet->FindAnimation(animation);
    return movement && !movement->Events.empty();
}

// Whether players can tell this pose from that of an enemy that stands still.
bool IsNoticeable(const Pose& pose) {
    constexpr float minOffset = .04f, minTurn = 5, minStretch = .05f, minFlash = .1f;
    return pose.Offset.Length() > minOffset || std::abs(pose.Turn) > minTurn ||
           std::abs(pose.Stretch.X - 1) > minStretch || std::abs(pose.Stretch.Y - 1) > minStretch ||
           pose.Flash.A > minFlash;
}

// Whether players can see the animation `steps` steps after its start. Some animations do not move the figure at first.
bool IsAnimationNoticeable(const Enemy& enemy, const std::string& animation, int steps) {
    const FigureAnimation* current = enemy.sa->puppet->FindAnimation(animation);
    if (!current) return false;
    const float time = float(steps) * Time::Step;
    return IsNoticeable(current->GetPoseAt(std::fmod(time, current->Length)));
}
}  // namespace

void AttackTracker::Update(const Enemy& enemy, int step) {
    const std::string& newAnimation = enemy.sa->GetAnimationName();
    if (newAnimation != animation) {
        const bool isAttack = IsAttackAnimation(enemy, newAnimation);
        if (isAttack && StartsNewAttack(newAnimation)) {
            attack = newAnimation;
            attackCount++;
            firstVisibleStep.reset();
        }
        animation = newAnimation;
        animationStart = step;
        isAttacking = isAttack;
    }
    if (!firstVisibleStep && isAttacking && IsAnimationNoticeable(enemy, animation, step - animationStart))
        firstVisibleStep = step;
}

bool AttackTracker::StartsNewAttack(const std::string& newAnimation) const {
    if (animation == "Warning") return false;  // the new animation is the attack that the warning has announced
    if (!isAttacking || newAnimation == "Attack" || animation == "Attack") return true;
    constexpr size_t skillNameLength = std::string_view("Skill1").size();
    const bool areSkills = newAnimation.starts_with("Skill") && animation.starts_with("Skill");
    return areSkills && newAnimation.substr(0, skillNameLength) != animation.substr(0, skillNameLength);
}

bool AttackTracker::IsUsingSkill() const { return isAttacking && animation != "Attack" && !IsMovement(animation); }
