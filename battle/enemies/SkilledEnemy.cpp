// An enemy with special attacks, which are called skills. It uses a skill as soon as the skill is ready, and otherwise
// behaves like other enemies. Charging.cpp, Leaping.cpp and Summoning.cpp contain skills that several enemies share.
#include "battle/enemies/SkilledEnemy.h"

#include <ranges>

COMPONENT(SkilledEnemy, Enemy);

void SkilledEnemy::StartNewLife() {
    touchStrike = {};
    StartInitialCooldowns();
    Enemy::StartNewLife();
}

void SkilledEnemy::StartInitialCooldowns() {
    for (Skill& skill : Skills) skill.StartInitialCooldowns();
}

void SkilledEnemy::StartNextAction() {
    // Skills would have no effect far from the player.
    if (IsTooFarFromPlayer()) TeleportCloseToPlayer();
    else if (Skill* skill = FindUsableSkill()) UseSkill(*skill);
    else Enemy::StartNextAction();
}

// Later skills in the list have priority.
Skill* SkilledEnemy::FindUsableSkill() {
    for (Skill& skill : std::views::reverse(Skills))
        if (skill.IsReady() && !IsTooSoonAfterLastAttack(skill)) return &skill;
    return nullptr;
}

// Whether the hero could still be immune when the skill strikes. Skills without a cooldown, such as transformations, do
// not have to hit the hero.
bool SkilledEnemy::IsTooSoonAfterLastAttack(const Skill& skill) const {
    const bool hasCooldown = skill.Cooldown > 0;
    return hasCooldown && HasJustAttacked();
}

Routine SkilledEnemy::PerformSkill(Skill* skill) {
    AimAtTarget();
    skill->StartCooldown();  // also if the cooldown starts after the skill, because the skill may be interrupted
    if (skill->Action) co_await skill->Action();
    else co_await PlayAttackAnimation(skill->Animation, skill->OnStrike);
    if (skill->CooldownStartsAfterSkill) skill->StartCooldown();
}
