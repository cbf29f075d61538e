#pragma once

// Describes how an ability changes while its hero is a titan.
struct TitanModifiers {
    bool IsInactive = false;
    float SizeFactor = 1;              // multiple of the normal size
    float DamageFactor = 1;            // multiple of the normal damage
    bool AppliesHeroSizeBonus = true;  // whether the hero's size bonuses for abilities also apply

    static TitanModifiers MakeInactive() { return {.IsInactive = true}; }
    static TitanModifiers MakeUnchanged() { return {}; }
    // Returns a form with the size of a titan, to which other size bonuses do not apply.
    static TitanModifiers MakeTitanSized();
    // Returns a form with additional size and damage.
    static TitanModifiers MakeLargerAndStronger();
};
