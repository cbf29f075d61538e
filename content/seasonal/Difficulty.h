#pragma once

ENUM(Difficulty, None = -1, Easy, Medium, Hard)

// How hard an event's run is, and what it brings.
struct DifficultyEntity {
    ::Difficulty Difficulty = ::Difficulty::Easy;
    int DropMul = 0;    // factor on what the run collected
    float HpBonus = 0;  // enemies' health x (1 + HpBonus)
    float DmgBonus = 0;
    FIELDS(Difficulty, DropMul, HpBonus, DmgBonus)
};

// The same for events that lend the player a hero.
struct TryDifficultyEntity : DifficultyEntity {
    float HpTryMode = 0;
    float DmgTryMode = 0;
    FIELDS_AFTER(DifficultyEntity, HpTryMode, DmgTryMode)
};
