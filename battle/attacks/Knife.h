#pragma once
#include <functional>

#include "battle/fight/Strike.h"
#include "engine/world/Template.h"

// A ring of blades or lights that rotates around a fighter. Blades damage all targets within `radius` at regular
// intervals, which depend on the speed and number of the blades. Lights are bullets and damage the targets that they
// touch. The ring is hidden together with the fighter. Blades are also hidden after the fighter's death.
class Knife : public Component {
public:
    const Template* prbNet = nullptr;  // template of a blade or light
    float radiusVisual = 1.5f;         // distance between the fighter and the blades
    float radius = 2;                  // reach of the blades; 0 = lights
    FIELDS(prbNet, radiusVisual, radius)

    float Speed = 1;                 // multiples of 200 degrees per second; negative = counterclockwise
    float ExtraRadius = 0;           // added to radiusVisual
    float Spiral = 0;                // extra distance of the first blade; decreases from blade to blade
    Callback<Collider&> OnHitEvent;  // called for each target that the blades hit; cleared by SetAttack()
    // Resets the ring and assigns it to a fighter. `createStrike` is called for each hit, so that it can use the
    // current damage.
    void SetAttack(Human& attacker, std::function<Strike()> createStrike);
    // Replaces all blades or lights by `count` new ones.
    void SetCount(int count) { SetNet(count); }
    void SetNet(int bladeCount);
    // Sets the scale of the blades without changing their distance.
    void SetScale(float bladeScale);
    // Sets the appearance to that of a weapon, or to the default if the weapon has none.
    void SetSkill(const std::string& appearanceFolder, int weaponId);
    int GetNet() const { return int(blades.size()); }

protected:
    void Update() override;
    void OnDisable() override { SetNet(0); }

private:
    // Whether this ring consists of blades, which damage all targets within `radius`. Otherwise, it consists of lights,
    // which damage only the targets that they touch.
    bool IsBladeRing() const { return radius > 0; }
    bool ShouldShowBlades() const;
    void ReleaseBlades();
    void AddBlade();
    void RotateBlades();
    void UpdateBladePositions();
    void StrikeNearbyTargets();
    void PlayHitSound(bool hasHitFighter, bool hasBoxPlayedSound);

    Ref<Human> fighter;
    std::function<Strike()> makeStrike;
    std::vector<Ref<Object>> blades;  // may be released before this component at the end of a scene
    float angle = 0;                  // degrees
    float angleSinceStrike = 0;       // degrees since the last strike, in any direction
    double lastSoundTime = 0;         // game time of the last sound of a hit
};
