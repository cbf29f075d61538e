#pragma once
#include <functional>

#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// A ring of blades that rotates around a fighter. There are two kinds of rings:
// - With a `radius`, each full rotation damages all targets within this radius as many times as the ring has blades.
//   The blades disappear when the fighter dies.
// - Without a `radius`, each blade is a Bullet and damages the targets that it touches.
class Knife : public Component {
public:
    const Template* prbNet = nullptr;  // template of a blade
    float radiusVisual = 1.5f;         // distance between the fighter and the blades
    float radius = 2;                  // reach of the attack; 0 = the blades damage only what they touch
    FIELDS(prbNet, radiusVisual, radius)

    float Speed = 1;                 // multiples of 200 degrees per second; negative = counterclockwise
    float ExtraRadius = 0;           // added to radiusVisual
    float Spiral = 0;                // extra distance of the first blade; decreases from blade to blade
    Callback<Collider&> OnHitEvent;  // called for each target that the blades hit; cleared by SetAttackerAndStrike()
    // Resets the ring and assigns it to a fighter. `createStrike` is called for each hit, so that it can use the
    // current damage.
    void SetAttackerAndStrike(Human& newAttacker, std::function<Strike()> createStrike);
    // Replaces all blades by `count` new ones.
    void SetBladeCount(int count) { SetNet(count); }
    void SetNet(int count);
    // Sets the scale of the blades without changing their distance.
    void SetScale(float bladeScale);
    // Sets the appearance to that of a weapon, or to the default if the weapon has none.
    void SetSkill(const std::string& appearanceFolder, int weaponId);
    int GetNet() const { return int(blades.size()); }

protected:
    void Update() override;
    void OnDisable() override { SetNet(0); }

private:
    bool HasTouchDamage() const { return radius <= 0; }
    bool ShouldShowBlades() const;
    void RemoveAllBlades();
    void AddBlade();
    // Makes the weapons of rivals paler and smaller than those of the player, so that they do not hide the heroes.
    void AdjustLookToOwner(Object& blade) const;
    void RotateBlades(float angleStep);
    void UpdateBladePositions();
    void StrikeAtBladeIntervals(float rotatedDegrees);
    void StrikeNearbyTargets();
    void PlayHitSound(bool hasHitFighter, bool hasHitBox);

    Ref<Human> attacker;
    std::function<Strike()> strikeFactory;
    std::vector<Ref<Object>> blades;  // may be released before this component at the end of a scene
    float angle = 0;                  // degrees
    float angleSinceStrike = 0;       // degrees since the last strike, in any direction
    double lastSoundTime = 0;         // game time of the last sound of a hit
};
