#pragma once
#include "content/battle/Ability.h"

// The values of an ability at its current level.
struct AbilityAtrData {
    int Level = 1;
    float Dmg = 0;  // multiple of the hero's damage
    float Speed = 0;
    int Number = 0;
    float Cooldown = 0;  // seconds, before reductions
    float Distance = 0;
    float Duration = 0;
    float Rate = 0;
    float Size = 0;
    float Freeze = 0;  // seconds
    float Hp = 0;
    float Shield = 0;
    float Receive = 0;
    float MagnetRadiusBonus = 0;
    float ExpBonus = 0;
    float DmgReduction = 0;
    float CooldownReduction = 0;
    // Only the bonuses of equipment sets change the following values.
    float ForceValue = 0;    // strength of the push
    float BurnDmgMul = 0;    // multiplies the damage of a burn; 0 = no burn
    float FixCritRate = -1;  // chance of a critical hit in percent; negative = use the hero's chance

    AbilityAtrData() = default;
    explicit AbilityAtrData(const std::vector<AbilityUpData>& baseValues);
    // Raises the ability by one level and applies the bonus of the new level.
    void UpLevel(const AbilityEntity& ability);

private:
    void SetAttribute(const AbilityUpData& newAttribute);
    // Increases an attribute by `change`. Reduces the attribute instead if it is the cooldown or the distance.
    void AddToAttribute(const AbilityUpData& change);
    // Returns the member that bonuses of this type change. Returns nullptr if there is none, or if it is not a float.
    float* FindAttribute(AbilityUp upgradeType);
};
