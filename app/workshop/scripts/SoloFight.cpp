#include "app/workshop/scripts/SoloFight.h"

#include <cmath>

#include "battle/attacks/Bullet.h"
#include "battle/enemies/AlertSkill.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Factory.h"
#include "engine/base/RandomStream.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "engine/view/Puppet.h"
#include "engine/world/World.h"
#include "framework/Events.h"

namespace {
TrainingDummy& FindDummy() {
    if (auto* dummy = World::Find<TrainingDummy>()) return *dummy;
    throw ScriptError{"this scene has no training dummy"};
}

// Whether the enemy does not attack during this animation.
bool IsHarmless(const std::string& animation) {
    return animation.empty() || animation == "Idle" || animation == "Spawn" || animation.starts_with("Move");
}

// Whether players can tell this pose from that of an enemy that stands still.
bool IsNoticeable(const Pose& pose) {
    constexpr float minOffset = .04f, minTurn = 5, minStretch = .05f, minFlash = .1f;
    return pose.Offset.Length() > minOffset || std::abs(pose.Turn) > minTurn ||
           std::abs(pose.Stretch.X - 1) > minStretch || std::abs(pose.Stretch.Y - 1) > minStretch ||
           pose.Flash.A > minFlash;
}

// Whether `animation` starts another attack. An attack can consist of several animations, such as "Skill1_Start" and
// "Skill1_End".
bool StartsNewAttack(const std::string& animation, const std::string& previousAnimation) {
    if (IsHarmless(animation) || previousAnimation == "Warning") return false;
    if (IsHarmless(previousAnimation) || animation == "Attack" || previousAnimation == "Attack") return true;
    constexpr size_t nameLength = std::string_view("Skill1").size();
    const bool areSkills = animation.starts_with("Skill") && previousAnimation.starts_with("Skill");
    return areSkills && animation.substr(0, nameLength) != previousAnimation.substr(0, nameLength);
}
}  // namespace

SoloFight::SoloFight(const SoloFightSettings& fightSettings) : Dummy(FindDummy()), settings(fightSettings) {
    constexpr int seed = 1;
    SeedRandomGenerators(seed);
    BattleRules::GetCurrent().AllowsSummoning = false;
    for (const auto& object : World::GetScene().Children()) initialObjects.insert(object.get());
    enemy = Factory::GetCurrent()->SpawnEnemy(settings.EnemyId, Dummy.Position() + Vec{settings.Distance, 0});
    if (!enemy) throw ScriptError{"there is no such enemy"};
    for (const Object* weapon : FindCarriedWeapons()) initialObjects.insert(weapon);
    enemyName = enemy->Type().Name;
    if (enemy->IsBoss()) On::SpawnBoss.Post(*enemy);
}

bool SoloFight::SimulateStep() {
    const size_t previousHitCount = Dummy.Hits.size();
    Script::SimulateGame(Time::Step);
    step++;
    LimitHealth();
    UpdateAttack();
    UpdateSigns();
    bool isHit = false;
    for (size_t i = previousHitCount; i < Dummy.Hits.size(); i++) isHit |= IsHitByAttack(Dummy.Hits[i]);
    return isHit;
}

void SoloFight::LimitHealth() {
    if (!enemy || !enemy->IsFighting()) return;
    const bool shouldDie = settings.HealthShare <= 0;
    if (!shouldDie) enemy->Hp = std::min(enemy->Hp, enemy->MaxHp * settings.HealthShare);
    else if (step >= settings.DeathStep) enemy->Die(&Dummy);
}

void SoloFight::UpdateAttack() {
    if (!enemy) return;
    const std::string& newAnimation = enemy->sa->GetAnimationName();
    if (newAnimation != animation) {
        if (StartsNewAttack(newAnimation, animation)) {
            attack = newAnimation;
            attackCount++;
            noticeableStep.reset();
        }
        animation = newAnimation;
        animationStep = step;
    }
    if (!noticeableStep && !IsHarmless(animation) && IsAnimationNoticeable()) noticeableStep = step;
}

bool SoloFight::IsAnimationNoticeable() const {
    const FigureAnimation* current = enemy->sa->puppet->FindAnimation(animation);
    if (!current) return false;
    const float time = float(step - animationStep) * Time::Step;
    return IsNoticeable(current->GetPoseAt(std::fmod(time, current->Length)));
}

void SoloFight::UpdateSigns() {
    constexpr int memorySteps = 15;  // a bomb disappears shortly before its explosion hits
    for (const auto& object : World::GetScene().Children()) RememberSign(*object, object->WorldPosition());
    for (const Object* weapon : FindCarriedWeapons()) RememberSign(*weapon, Dummy.Position());
    std::erase_if(signs, [&](const auto& entry) { return entry.second.LastStep < step - memorySteps; });
}

void SoloFight::RememberSign(const Object& object, Point position) {
    if (!object.IsActive() || initialObjects.contains(&object)) return;
    auto [entry, isNew] = signs.try_emplace(&object);
    Sign& sign = entry->second;
    if (isNew) {
        sign.Name = object.Name;
        sign.FirstStep = step;
        sign.IsWarningStrip = object.FindComponentInChildren<AlertSkill>();
    }
    sign.Position = position;
    sign.LastStep = step;
}

std::vector<const Object*> SoloFight::FindCarriedWeapons() const {
    std::vector<const Object*> weapons;
    if (!enemy) return weapons;
    for (const Overlap* area : enemy->Owner().FindComponentsInChildren<Overlap>())
        if (area != enemy->attack && area->IsActive()) weapons.push_back(&area->Owner());
    for (const Bullet* beam : enemy->Owner().FindComponentsInChildren<Bullet>())
        if (beam->IsActive()) weapons.push_back(&beam->Owner());
    return weapons;
}

bool SoloFight::IsHitByAttack(const DamageData& hit) {
    const bool isTouch = !hit.IsDirect;
    if (!isTouch) return true;
    constexpr int touchInterval = 36;  // steps; slightly more than between two hits of the same touch
    const bool isNewContact = step - lastTouchStep > touchInterval;
    lastTouchStep = step;
    const bool isAttacking = !IsHarmless(animation) && animation != "Attack";
    return isNewContact && isAttacking;
}

AttackHit SoloFight::DescribeHit() const {
    constexpr float maxDistance = 2;  // between the dummy and the center of an object that can hit it
    AttackHit hit{.EnemyName = enemyName,
                  .Attack = attack,
                  .Object = "-",
                  .AttackStep = noticeableStep.value_or(step),
                  .ObjectStep = step,
                  .HitStep = step};
    for (const auto& [object, sign] : signs) {
        const bool isNear = sign.IsWarningStrip || Distance(sign.Position, Dummy.Position()) < maxDistance;
        if (!isNear || sign.FirstStep >= hit.ObjectStep) continue;
        hit.ObjectStep = sign.FirstStep;
        hit.Object = sign.Name;
    }
    return hit;
}
