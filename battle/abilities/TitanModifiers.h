#pragma once

// Describes how an ability changes while its hero is a titan.
struct TitanModifiers {
    bool IsInactive = false;
    float SizeFactor = 1;              // multiple of the normal size
    float DamageFactor = 1;            // multiple of the normal damage
    bool AppliesHeroSizeBonus = true;  // whether the hero's size bonuses for abilities also apply

    static TitanModifiers CreateForDisabledAbility() { return {.IsInactive = true}; }
    static TitanModifiers CreateForUnchangedAbility() { return {}; }
    // Returns modifiers for an attack with the size of a titan. The hero's other size bonuses do not apply to it.
    static TitanModifiers CreateForTitanSizedAttack();
    // Returns modifiers that increase the size and the damage of an attack.
    static TitanModifiers CreateForStrongerAttack();
};
