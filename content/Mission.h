#pragma once
#include "content/Loot.h"

// Something to do once, or once a day. Kind is the event's own enumeration.
template <NamedEnum Kind>
struct MissionRow {
    int Id = 0;  // also the position of its mark in the player's record
    Kind Type{};
    int Target = 0;
    std::vector<LootData> Rewards;  // the first one is given
    FIELDS(Id, Type, Target, Rewards)
};

// Something to do again and again, with a reward for each target reached.
template <NamedEnum Kind>
struct TieredMissionRow {
    int Id = 0;
    Kind Type{};
    std::vector<int> Targets;
    std::vector<LootData> Rewards;
    FIELDS(Id, Type, Targets, Rewards)
};
