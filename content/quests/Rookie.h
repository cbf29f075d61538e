#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

ENUM(RookieMissionType, Checkin, CompleteZone, OpenGoldenChest, KillEnemy, ConsumeCoin, ConsumeDiamond, CountArtifact,
     HaveRareEquipment, HaveEpicEquipment, EvolutionEquipment, UpgradeEquipment)

// The reward of a day, or "-1" for none.
bool FromText(std::string_view text, std::optional<LootData>& result);
std::string ToText(const std::optional<LootData>& loot);

constexpr int64_t RookiePieces = 10000;  // a target of UpgradeEquipment is pieces x this + their level

// A mission of a player's first days, with an entry for each day.
struct RookieMissionEntity {
    RookieMissionType Type = RookieMissionType::Checkin;
    std::vector<int64_t> Target;  // -1: not that day
    std::vector<int> Point;
    std::vector<std::optional<LootData>> Reward;
    FIELDS(Type, Target, Point, Reward)
};

// What so many points bring.
struct RookieRewardEntity {
    int Id = 0;
    int Point = 0;
    std::vector<LootData> Rewards;
    bool Show = false;  // its first reward, not a chest
    FIELDS(Id, Point, Rewards, Show)
};

namespace Base {
extern Table<RookieMissionType, RookieMissionEntity> RookieMission;
extern Table<int, RookieRewardEntity> RookieReward;

// The points of the last reward; -1 if there is none.
int GetMaxRookiePoints();
}  // namespace Base
