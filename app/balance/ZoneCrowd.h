#pragma once
#include <set>

#include "content/battle/Zone.h"

// The enemies in a zone, calculated from its waves.
struct ZoneCrowd {
    double Kills = 0;
    double Hp = 0;  // average health of all enemies except for bosses
    double Dmg = 0;
    double BossHp = 0;               // health of the last boss
    std::set<std::set<int>> Groups;  // one set for each kind of enemy, and one set with all bosses

    explicit ZoneCrowd(const ZoneEntity& zone);
};
