#pragma once

// The player's strength for finding opponents. Includes the hero's own stats, artifacts and worn gear, but no stars or
// pets. The constructor calculates it.
struct PlayerStat {
    PlayerStat();

    int Damage = 0;
    int Hp = 0;

    // Returns damage and health as a single number, as the tournament weights them.
    float Power() const;
};
