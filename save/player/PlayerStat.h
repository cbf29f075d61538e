#pragma once

// How strong the player counts when opponents are looked for: his hero's own numbers, artifacts and worn gear, without
// stars and pets. Worked out when it is made.
struct PlayerStat {
    PlayerStat();

    int Damage = 0;
    int Hp = 0;

    // Both in one number, as the tournament weighs them.
    float Power() const;
};
