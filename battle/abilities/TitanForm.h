#pragma once

// Describes how an ability changes while its hero is a titan.
struct TitanForm {
    bool IsInactive = false;
    float Size = 1;            // multiple of the normal size
    float Damage = 1;          // multiple of the normal damage
    bool HasSizeBonus = true;  // whether the hero's size bonuses for abilities also apply

    static TitanForm Inactive() { return {.IsInactive = true}; }
    static TitanForm Unchanged() { return {}; }
    // Returns a form with the size of a titan, to which other size bonuses do not apply.
    static TitanForm Giant();
    // Returns a form with additional size and damage.
    static TitanForm GiantAndStrong();
};
