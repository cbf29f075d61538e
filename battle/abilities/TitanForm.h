#pragma once

// Describes how an ability changes while its hero is a titan.
struct TitanForm {
    bool IsInactive = false;
    float Size = 1;            // factor
    float Damage = 1;          // factor
    bool HasSizeBonus = true;  // whether the hero's size bonuses for abilities apply as well

    static TitanForm Inactive() { return {.IsInactive = true}; }
    static TitanForm Unchanged() { return {}; }
    // Enlarged with the titan, without other size bonuses.
    static TitanForm Giant();
    // Enlarged with the titan, with more damage.
    static TitanForm GiantAndStrong();
};
