#include "battle/attacks/Knife.h"

#include "battle/attacks/Bullet.h"
#include "battle/fight/Human.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/ResourceManager.h"

COMPONENT(Knife)

void Knife::Set(Human& owner, std::function<Strike()> createStrike) {
    fighter = &owner;
    getStrike = std::move(createStrike);
    OnHitEvent.Clear();
    ExtraRadius = Spiral = 0;
    angle = angleSinceStrike = 0;
}

void Knife::SetNet(int bladeCount) {
    for (Object* blade : blades)
        if (blade) Pool::Release(*blade);
    blades.clear();
    while (int(blades.size()) < bladeCount) {
        Object& blade = Pool::Spawn(*prbNet, Owner());
        if (auto* bullet = blade.GetComponent<Bullet>()) bullet->Set(getStrike(), Bullet::UnlimitedHits);
        blades.push_back(&blade);
    }
    UpdateBladePositions();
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
    const bool dealsAreaDamage = radius > 0;
    bool isFighterVisible = !fighter->content || fighter->content->IsSelfActive();
    bool isVisible = isFighterVisible && !(dealsAreaDamage && fighter->IsDead());
    for (Object* blade : blades) blade->SetActive(isVisible);
    if (!isVisible) return;

    constexpr float baseSpeed = 200;  // degrees per second
    float angleStep = -baseSpeed * Speed * Time::Delta();
    angle += angleStep;
    angleSinceStrike += std::abs(angleStep);
    UpdateBladePositions();
    if (angleSinceStrike > 360 / float(blades.size()) && dealsAreaDamage) StrikeNearbyTargets();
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
    angleSinceStrike = 0;
    bool hasHit = false;
    bool playsHitSound = false;
    auto targets =
        FindAttackTargets(MakeWorldShape(Owner(), radius), fighter, AttackLayersWithDecoys, AttackTagsWithDecoys);
    for (Collider* collider : targets) {
        if (!collider->IsActive()) continue;
        hasHit = true;
        playsHitSound |= collider->Tag != ObjectTag::Box;  // boxes have their own sound
        getStrike().ApplyTo(*collider, Owner().WorldPosition());
        OnHitEvent(*collider);
    }
    constexpr double minSoundInterval = .3;
    if (!hasHit || Time::Now() - lastSoundTime < minSoundInterval) return;
    lastSoundTime = Time::Now();
    if (playsHitSound) Sound::Play("Hit", Owner());
}
