#pragma once

// The player's strength, which is used to find opponents. Includes the hero, artifacts and worn gear, but not stars and
// pets.
struct PlayerStat {
    PlayerStat();

    int Damage = 0;
    int Hp = 0;

    // Returns a weighted sum of damage and health.
    float Power() const;
};
