#pragma once
#include <functional>

#include "battle/attacks/AttackAppearance.h"
#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// A ring of parts, such as blades, lights or beams, that rotates around a fighter. There are two kinds of rings:
// - With a `radius`, each full rotation damages all targets within this radius as many times as the ring has parts.
//   The parts disappear when the fighter dies.
// - Without a `radius`, each part is a Bullet and damages the targets that it touches.
class RotatingRing : public Component {
public:
    const Template* prbNet = nullptr;  // template of a part
    float radiusVisual = 1.5f;         // distance between the fighter and the parts
    float radius = 2;                  // reach of the attack; 0 = the parts damage only what they touch
    FIELDS(prbNet, radiusVisual, radius)

    float Speed = 1;                 // multiples of 200 degrees per second; negative = counterclockwise
    float ExtraRadius = 0;           // added to radiusVisual
    float Spiral = 0;                // extra distance of the first part; decreases from part to part
    Callback<Collider&> OnHitEvent;  // called for each target that the ring hits; cleared by SetAttackerAndStrike()
    // Resets the ring and assigns it to a fighter. `createStrike` is called for each hit, so that it can use the
    // current damage.
    void SetAttackerAndStrike(Human& newAttacker, std::function<Strike()> createStrike);
    // Replaces all parts by `count` new ones.
    void SetPartCount(int count);
    int GetPartCount() const { return int(parts.size()); }
    // Sets the reach of the attack. The parts circle at `visualShare` of this distance.
    void SetRadius(float reach, float visualShare = 1) {
        radius = reach;
        radiusVisual = visualShare * reach;
    }
    // Sets the scale of the parts without changing their distance.
    void SetScale(float partScale);
    // Makes the parts look like a weapon, or like ordinary blades if the weapon has no appearance of its own.
    void SetWeaponAppearance(const std::string& appearanceFolder, int weaponId);

    // Older names of the functions above.
    void SetNet(int count) { SetPartCount(count); }
    int GetNet() const { return GetPartCount(); }
    void SetSkill(const std::string& appearanceFolder, int weaponId) {
        SetWeaponAppearance(appearanceFolder, weaponId);
    }

protected:
    void Update() override;
    void OnDisable() override { SetPartCount(0); }

private:
    const Template& GetPartTemplate() const { return *prbNet; }
    void SetPartTemplate(const Template* partTemplate) { prbNet = partTemplate; }
    // Whether the ring damages everything within its radius. Otherwise, its parts damage what they touch.
    bool DamagesWholeArea() const { return radius > 0; }
    bool ShouldShowParts() const;
    // Adapts the look of all parts if the attacker has changed sides, or when the first rival appears.
    void UpdateSide();
    void RemoveAllParts();
    void AddPart();
    void UpdatePartPositions();
    void StrikeAtPartIntervals(float rotatedDegrees);
    void StrikeWholeArea();
    void PlayHitSound(bool hasHitFighter, bool hasHitBox);

    Ref<Human> attacker;
    std::function<Strike()> strikeFactory;
    std::vector<Ref<Object>> parts;  // may be released before this component at the end of a scene
    AttackSide shownSide = AttackSide::None;
    float angle = 0;             // degrees
    float angleSinceStrike = 0;  // degrees since the last strike, in any direction
    double lastSoundTime = 0;    // game time of the last sound of a hit
};
using Knife = RotatingRing;  // the name in template files, after its first use
