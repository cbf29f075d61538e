#pragma once

// What an ability comes to while its hero is the titan. Each says it for itself.
struct TitanForm {
    bool IsInactive = false;
    float Size = 1;            // times as large as usual
    float Damage = 1;          // times as strong
    bool HasSizeBonus = true;  // what makes all his abilities larger counts too

    static TitanForm Inactive() { return {.IsInactive = true}; }
    static TitanForm Unchanged() { return {}; }
    // Of the titan's size, whatever else would make it larger.
    static TitanForm Giant();
    // Larger by the titan's size, and stronger.
    static TitanForm GiantAndStrong();
};
