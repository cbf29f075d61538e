#pragma once
#include "content/battle/Ability.h"

// What an ability comes to at its level.
struct AbilityAtrData {
    int Level = 1;
    float Dmg = 0;  // times the hero's damage
    float Speed = 0;
    int Number = 0;
    float Cooldown = 0;  // seconds, before anything shortens it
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
    // What only sets of gear give: a push, a burn, and a chance of critical hits instead of the hero's own, in percent.
    float ForceValue = 0;
    float BurnDmgMul = 0;
    float FixCritRate = -1;  // below 0: the hero's own

    AbilityAtrData() = default;
    explicit AbilityAtrData(const std::vector<AbilityUpData>& bonuses);
    // One level more of that ability.
    void UpLevel(const AbilityEntity& ability);

private:
    void ApplyBonus(const AbilityUpData& bonus, bool replace);
};
