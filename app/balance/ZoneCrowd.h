#pragma once
#include <set>

#include "content/battle/Zone.h"

// Whom a run through a zone meets, by its plan.
struct ZoneCrowd {
    double Kills = 0;
    double Hp = 0;  // of one of those, on average
    double Dmg = 0;
    double BossHp = 0;               // of the last boss
    std::set<std::set<int>> Groups;  // each kind alone, and the bosses together

    explicit ZoneCrowd(const ZoneEntity& zone);
};
