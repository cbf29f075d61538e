// A ring of parts, such as blades, lights or beams, that rotates around a fighter. There are two kinds of rings:
// - If the ring has a radius, it damages everything inside (DamagesWholeArea()), and its parts are only pictures.
//   RingDamage.cpp contains this attack.
// - Otherwise, the parts are bullets, which damage what they touch.
//
// A new ring needs SetAttackerAndStrike() before SetPartCount(), because each bullet is created with its strike.
#include "battle/attacks/RotatingRing.h"

#include "battle/attacks/Bullet.h"
#include "battle/fight/Human.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "framework/ResourceManager.h"

COMPONENT(Knife);  // the name of RotatingRing in template files

// Also resets what the previous attacker has changed, because rings are reused.
void RotatingRing::SetAttackerAndStrike(Human& newAttacker, std::function<Strike()> createStrike) {
    attacker = &newAttacker;
    strikeFactory = std::move(createStrike);
    OnHitEvent.Clear();
    ExtraRadius = Spiral = 0;
    angle = angleSinceStrike = 0;
}

void RotatingRing::SetPartCount(int count) {
    RemoveAllParts();
    for (int i = 0; i < count; i++) AddPart();
    UpdatePartPositions();
}

void RotatingRing::RemoveAllParts() {
    for (Object* part : parts)
        if (part) Pool::Release(*part);  // null only at the end of a scene, which can destroy the parts first
    parts.clear();
}

void RotatingRing::AddPart() {
    Object& part = Pool::Spawn(GetPartTemplate(), Owner());
    parts.push_back(&part);
    if (auto* bullet = part.GetComponent<Bullet>()) bullet->Set(strikeFactory(), Bullet::UnlimitedHits);
    ShowAttacker(part, attacker);
    shownSide = GetAttackSide(attacker);
}

void RotatingRing::SetScale(float partScale) {
    for (Object* part : parts) part->Scale = {partScale, partScale};
}

void RotatingRing::SetWeaponAppearance(const std::string& appearanceFolder, int weaponId) {
    const Template* weapon = Template::Find("Prefabs/" + appearanceFolder + std::to_string(weaponId));
    SetPartTemplate(weapon ? weapon : ResourceManager::LoadNet(appearanceFolder + "0"));
    SetPartCount(GetPartCount());  // replaces the parts
}

void RotatingRing::Update() {
    if (parts.empty() || !attacker) return;
    const bool areVisible = ShouldShowParts();
    for (Object* part : parts) part->SetActive(areVisible);
    if (!areVisible) return;
    UpdateSide();

    constexpr float degreesPerSecond = 200;
    const float angleStep = -degreesPerSecond * Speed * Time::Delta();
    angle += angleStep;
    UpdatePartPositions();
    if (DamagesWholeArea()) StrikeAtPartIntervals(angleStep);
}

void RotatingRing::UpdateSide() {
    const AttackSide side = GetAttackSide(attacker);
    if (side == shownSide) return;
    shownSide = side;
    for (Object* part : parts) ShowAttacker(*part, attacker);
}

bool RotatingRing::ShouldShowParts() const {
    if (DamagesWholeArea() && attacker->IsDead()) return false;
    const Object* attackerBody = attacker->content;
    return !attackerBody || attackerBody->IsSelfActive();
}

// All parts have the same distance from the fighter, unless `Spiral` moves the first parts farther outwards.
void RotatingRing::UpdatePartPositions() {
    for (size_t i = 0; i < parts.size(); i++) {
        const float fraction = float(i) / float(parts.size());
        parts[i]->Rotation = angle + 360 * fraction;
        const float normalDistance = radiusVisual + ExtraRadius;
        const float distance = normalDistance + Spiral * (1 - fraction);
        parts[i]->Position = Point() + Direction::FromDegrees(parts[i]->Rotation) * distance;
    }
}
