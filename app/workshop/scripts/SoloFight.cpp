#include "app/workshop/scripts/SoloFight.h"

#include <cmath>
#include <limits>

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

bool IsMovement(const std::string& animation) { return animation.starts_with("Move"); }

// Returns the number of steps after its appearance in which an object can hit. The effects of a blast remain visible
// for a moment after its only strike.
int GetDangerousSteps(const Object& object) {
    constexpr int margin = 2;
    const auto* area = object.GetComponent<Overlap>();
    const bool isBlast = area && area->StrikeInterval <= 0 && !area->StrikesOnEntry;
    return isBlast ? int(area->Delay * Time::StepsPerSecond) + margin : std::numeric_limits<int>::max();
}

// Whether players can tell this pose from that of an enemy that stands still.
bool IsNoticeable(const Pose& pose) {
    constexpr float minOffset = .04f, minTurn = 5, minStretch = .05f, minFlash = .1f;
    return pose.Offset.Length() > minOffset || std::abs(pose.Turn) > minTurn ||
           std::abs(pose.Stretch.X - 1) > minStretch || std::abs(pose.Stretch.Y - 1) > minStretch ||
           pose.Flash.A > minFlash;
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
    const std::string& newAnimation = enemy->figure->GetAnimationName();
    if (newAnimation != animation) {
        if (StartsNewAttack(newAnimation)) {
            attack = newAnimation;
            attackCount++;
            noticeableStep.reset();
        }
        animation = newAnimation;
        animationStep = step;
        isAttacking = IsAttackAnimation(animation);
    }
    if (!noticeableStep && isAttacking && IsAnimationNoticeable()) noticeableStep = step;
}

bool SoloFight::StartsNewAttack(const std::string& newAnimation) const {
    if (!IsAttackAnimation(newAnimation) || animation == "Warning") return false;
    if (!isAttacking || newAnimation == "Attack" || animation == "Attack") return true;
    constexpr size_t nameLength = std::string_view("Skill1").size();
    const bool areSkills = newAnimation.starts_with("Skill") && animation.starts_with("Skill");
    return areSkills && newAnimation.substr(0, nameLength) != animation.substr(0, nameLength);
}

bool SoloFight::IsAttackAnimation(const std::string& name) const {
    if (name.empty() || name == "Idle" || name == "Spawn") return false;
    if (!IsMovement(name)) return true;
    const FigureAnimation* movement = enemy->figure->puppet->FindAnimation(name);
    return movement && !movement->Events.empty();
}

bool SoloFight::IsAnimationNoticeable() const {
    const FigureAnimation* current = enemy->figure->puppet->FindAnimation(animation);
    if (!current) return false;
    const float time = float(step - animationStep) * Time::Step;
    return IsNoticeable(current->GetPoseAt(std::fmod(time, current->Length)));
}

void SoloFight::UpdateSigns() {
    // A bomb disappears shortly before its explosion hits. Series of shots reuse the objects of their first shots.
    constexpr int memorySteps = 15;
    for (const auto& object : World::GetScene().Children()) RememberSign(*object, object->WorldPosition());
    for (const Object* weapon : FindCarriedWeapons()) RememberSign(*weapon, Dummy.Position());
    std::erase_if(signs, [&](const auto& entry) { return entry.second.LastStep < step - memorySteps; });
}

void SoloFight::RememberSign(const Object& object, Point position) {
    if (!object.IsActive() || initialObjects.contains(&object)) return;
    auto [entry, isNew] = signs.try_emplace(&object);
    Sign& sign = entry->second;
    const bool isAnotherBlast = sign.LastStep < step - 1 && !sign.IsDangerousAt(step);
    if (isNew || isAnotherBlast) {
        sign.Name = object.Name;
        sign.FirstStep = step;
        sign.DangerousSteps = GetDangerousSteps(object);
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
    const bool isUsingSkill = isAttacking && animation != "Attack" && !IsMovement(animation);
    return isNewContact && isUsingSkill;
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
        if (!isNear || !sign.IsDangerousAt(step) || sign.FirstStep >= hit.ObjectStep) continue;
        hit.ObjectStep = sign.FirstStep;
        hit.Object = sign.Name;
    }
    return hit;
}
