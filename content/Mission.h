#pragma once
#include "content/Loot.h"

// A mission that players can complete once, or once a day. `Kind` is the event's enumeration of mission types.
template <NamedEnum Kind>
struct MissionRow {
    int Id = 0;  // also the index of the mission's flag in the player's record
    Kind Type{};
    int Target = 0;
    std::vector<LootData> Rewards;  // only the first reward is granted
    FIELDS(Id, Type, Target, Rewards)
};

// A mission with several targets and a reward for each of them.
template <NamedEnum Kind>
struct TieredMissionRow {
    int Id = 0;
    Kind Type{};
    std::vector<int> Targets;
    std::vector<LootData> Rewards;
    FIELDS(Id, Type, Targets, Rewards)
};
