#pragma once

ENUM(Difficulty, None = -1, Easy, Medium, Hard)

// A difficulty level of an event. Determines the amount of rewards and the strength of the enemies.
struct DifficultyEntity {
    ::Difficulty Difficulty = ::Difficulty::Easy;
    int DropMul = 0;    // multiplies the rewards collected in the run
    float HpBonus = 0;  // multiplies the enemies' health by 1 + HpBonus
    float DmgBonus = 0;
    FIELDS(Difficulty, DropMul, HpBonus, DmgBonus)
};

// A difficulty level of an event in which players can try a hero that they do not own. Also determines the health and
// damage of this hero.
struct TryDifficultyEntity : DifficultyEntity {
    float HpTryMode = 0;
    float DmgTryMode = 0;
    FIELDS_AFTER(DifficultyEntity, HpTryMode, DmgTryMode)
};
