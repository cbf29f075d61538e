#pragma once
#include <set>

#include "content/battle/Zone.h"

// The enemies of a run through a zone, calculated from its waves.
struct ZoneCrowd {
    double Kills = 0;
    double Hp = 0;  // average of all enemies except for bosses
    double Dmg = 0;
    double BossHp = 0;               // health of the last boss
    std::set<std::set<int>> Groups;  // each kind of enemy alone, and all bosses together

    explicit ZoneCrowd(const ZoneEntity& zone);
};
