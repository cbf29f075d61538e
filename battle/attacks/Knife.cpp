// A ring of blades that rotates around a fighter. The class is named after its first use. Today, many attacks use it
// for other things, such as lights or beams.
#include "battle/attacks/Knife.h"

#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Bullet.h"
#include "battle/fight/Human.h"
#include "battle/fight/StrikingAttack.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/view/Ribbon.h"
#include "engine/world/Pool.h"
#include "framework/ResourceManager.h"

COMPONENT(Knife);

void Knife::SetAttackerAndStrike(Human& newAttacker, std::function<Strike()> createStrike) {
    attacker = &newAttacker;
    strikeFactory = std::move(createStrike);
    OnHitEvent.Clear();
    ExtraRadius = Spiral = 0;
    angle = angleSinceStrike = 0;
}

void Knife::SetNet(int count) {
    RemoveAllBlades();
    for (int i = 0; i < count; i++) AddBlade();
    UpdateBladePositions();
}

void Knife::RemoveAllBlades() {
    for (Object* blade : blades)
        if (blade) Pool::Release(*blade);  // null at the end of a scene, which can release the blades first
    blades.clear();
}

void Knife::AddBlade() {
    Object& blade = Pool::Spawn(*prbNet, Owner());
    if (auto* bullet = blade.GetComponent<Bullet>()) bullet->Set(strikeFactory(), Bullet::UnlimitedHits);
    blades.push_back(&blade);
    AdjustLookToOwner(blade);
}

void Knife::AdjustLookToOwner(Object& blade) const {
    ShowAttacker(blade, attacker);
    const bool isOnlyPicture = !HasTouchDamage();
    if (!isOnlyPicture) return;
    constexpr float rivalSize = .7f, rivalWakeSize = .5f;
    const bool isOfRival = attacker && attacker->As<Hero>() && attacker != GetPlayer();
    blade.Scale = Vec{1, 1} * (isOfRival ? rivalSize : 1);
    for (Wake* wake : blade.FindComponentsInChildren<Wake>()) wake->SizeFactor = isOfRival ? rivalWakeSize : 1;
}

void Knife::SetScale(float bladeScale) {
    for (Object* blade : blades) blade->Scale = {bladeScale, bladeScale};
}

void Knife::SetSkill(const std::string& appearanceFolder, int weaponId) {
    const Template* prefab = Template::Find("Prefabs/" + appearanceFolder + std::to_string(weaponId));
    prbNet = prefab ? prefab : ResourceManager::LoadNet(appearanceFolder + "0");
    SetNet(GetNet());
}

void Knife::Update() {
    if (blades.empty() || !attacker) return;
    const bool areVisible = ShouldShowBlades();
    for (Object* blade : blades) blade->SetActive(areVisible);
    if (!areVisible) return;

    constexpr float degreesPerSecond = 200;
    const float angleStep = -degreesPerSecond * Speed * Time::Delta();
    RotateBlades(angleStep);
    if (!HasTouchDamage()) StrikeAtBladeIntervals(angleStep);
}

bool Knife::ShouldShowBlades() const {
    if (!HasTouchDamage() && attacker->IsDead()) return false;
    const Object* attackerBody = attacker->content;
    return !attackerBody || attackerBody->IsSelfActive();
}

void Knife::RotateBlades(float angleStep) {
    angle += angleStep;
    UpdateBladePositions();
}

void Knife::UpdateBladePositions() {
    for (size_t i = 0; i < blades.size(); i++) {
        float fraction = float(i) / float(blades.size());
        blades[i]->Rotation = angle + 360 * fraction;
        float distance = radiusVisual + ExtraRadius + Spiral * (1 - fraction);
        blades[i]->Position = Point() + Direction::FromDegrees(blades[i]->Rotation) * distance;
    }
}

// Strikes each time the next blade has reached the position that the previous blade had at the last strike.
void Knife::StrikeAtBladeIntervals(float rotatedDegrees) {
    const float angleBetweenBlades = 360 / float(blades.size());
    angleSinceStrike += std::abs(rotatedDegrees);
    if (angleSinceStrike > angleBetweenBlades) {
        angleSinceStrike = 0;
        StrikeNearbyTargets();
    }
}

void Knife::StrikeNearbyTargets() {
    bool hasHitBox = false;
    bool hasHitFighter = false;
    const StrikingAttackScope attack(Owner());
    const Shape reach = MakeWorldShape(Owner(), radius);
    for (Collider* target : FindAttackTargets(reach, attacker, AttackLayersWithDecoys, AttackTagsWithDecoys)) {
        const bool isStillActive = target->IsActive();  // false if a previous hit in this loop has removed the target
        if (!isStillActive) continue;
        const bool isBox = target->Tag == ObjectTag::Box;
        if (isBox) hasHitBox = true;
        else hasHitFighter = true;
        strikeFactory().ApplyTo(*target, Owner().WorldPosition());
        OnHitEvent(*target);
    }
    PlayHitSound(hasHitFighter, hasHitBox);
}

// Plays the sound of a hit fighter, but not shortly after another sound. Broken boxes play their own sound.
void Knife::PlayHitSound(bool hasHitFighter, bool hasHitBox) {
    constexpr double minSoundInterval = .3;  // seconds
    const bool isSoundDue = Time::Now() - lastSoundTime >= minSoundInterval;
    if (!isSoundDue) return;
    if (hasHitFighter) Sound::Play("Hit", Owner());
    if (hasHitFighter || hasHitBox) lastSoundTime = Time::Now();
}
