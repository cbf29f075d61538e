#include "battle/attacks/Knife.h"

#include "battle/attacks/Bullet.h"
#include "battle/fight/Human.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/ResourceManager.h"

COMPONENT(Knife);

void Knife::SetAttack(Human& attacker, std::function<Strike()> createStrike) {
    fighter = &attacker;
    makeStrike = std::move(createStrike);
    OnHitEvent.Clear();
    ExtraRadius = Spiral = 0;
    angle = angleSinceStrike = 0;
}

void Knife::SetNet(int bladeCount) {
    ReleaseBlades();
    for (int i = 0; i < bladeCount; i++) AddBlade();
    UpdateBladePositions();
}

void Knife::ReleaseBlades() {
    for (Object* blade : blades)
        if (blade) Pool::Release(*blade);
    blades.clear();
}

void Knife::AddBlade() {
    const Template& bladeTemplate = *prbNet;
    Object& blade = Pool::Spawn(bladeTemplate, Owner());
    if (auto* bullet = blade.GetComponent<Bullet>()) bullet->Set(makeStrike(), Bullet::UnlimitedHits);
    blades.push_back(&blade);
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
    if (blades.empty() || !fighter) return;
    const bool areVisible = ShouldShowBlades();
    for (Object* blade : blades) blade->SetActive(areVisible);
    if (!areVisible) return;

    RotateBlades();
    const float angleBetweenBlades = 360 / float(blades.size());
    const bool hasNextBladeArrived = angleSinceStrike > angleBetweenBlades;
    if (IsBladeRing() && hasNextBladeArrived) {
        angleSinceStrike = 0;
        StrikeNearbyTargets();
    }
}

bool Knife::ShouldShowBlades() const {
    if (IsBladeRing() && fighter->IsDead()) return false;
    const Object* fighterBody = fighter->content;
    return !fighterBody || fighterBody->IsSelfActive();
}

void Knife::RotateBlades() {
    constexpr float baseSpeed = 200;  // degrees per second
    const float angleStep = -baseSpeed * Speed * Time::Delta();
    angle += angleStep;
    angleSinceStrike += std::abs(angleStep);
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

void Knife::StrikeNearbyTargets() {
    bool hasHitBox = false;
    bool hasHitFighter = false;
    const Shape reach = MakeWorldShape(Owner(), radius);
    for (Collider* target : FindAttackTargets(reach, fighter, AttackLayersWithDecoys, AttackTagsWithDecoys)) {
        const bool wasDisabledByPreviousHit = !target->IsActive();
        if (wasDisabledByPreviousHit) continue;
        if (target->Tag == ObjectTag::Box) hasHitBox = true;
        else hasHitFighter = true;
        makeStrike().ApplyTo(*target, Owner().WorldPosition());
        OnHitEvent(*target);
    }
    PlayHitSound(hasHitFighter, hasHitBox);
}

// Plays the sound of a hit fighter, but not shortly after another sound. Broken boxes play their own sound.
void Knife::PlayHitSound(bool hasHitFighter, bool hasBoxPlayedSound) {
    constexpr double minSoundInterval = .3;  // seconds
    const bool isSoundDue = Time::Now() - lastSoundTime >= minSoundInterval;
    if (!isSoundDue) return;
    if (hasHitFighter) Sound::Play("Hit", Owner());
    if (hasHitFighter || hasBoxPlayedSound) lastSoundTime = Time::Now();
}
