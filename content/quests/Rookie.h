#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

ENUM(RookieMissionType, Checkin, CompleteZone, OpenGoldenChest, KillEnemy, ConsumeCoin, ConsumeDiamond, CountArtifact,
     HaveRareEquipment, HaveEpicEquipment, EvolutionEquipment, UpgradeEquipment)

// Parses the reward of a day. The text "-1" means no reward.
bool FromText(std::string_view text, std::optional<LootData>& result);
std::string ToText(const std::optional<LootData>& loot);

// The target of an UpgradeEquipment mission: a number of pieces that have to reach a level. Levels start at 0.
struct RookieUpgradeTarget {
    int64_t PieceCount, RequiredLevel;

    // The tables store both numbers as one. For example, 60010 means 6 pieces with level 10.
    static RookieUpgradeTarget Unpack(int64_t target) {
        return {.PieceCount = target / 10000, .RequiredLevel = target % 10000};
    }
};

// A mission for new players. Each list has an entry for each day.
struct RookieMissionEntity {
    RookieMissionType Type = RookieMissionType::Checkin;
    std::vector<int64_t> Target;  // target of each day; -1 = not offered on this day
    std::vector<int> Point;
    std::vector<std::optional<LootData>> Reward;
    FIELDS(Type, Target, Point, Reward)

    bool IsOfferedOnDay(int day) const { return day < int(Target.size()) && Target[day] != -1; }
};

// The reward for reaching `Point` points.
struct RookieRewardEntity {
    int Id = 0;
    int Point = 0;
    std::vector<LootData> Rewards;
    bool Show = false;  // whether the first reward is shown instead of a chest
    FIELDS(Id, Point, Rewards, Show)
};

namespace Base {
extern Table<RookieMissionType, RookieMissionEntity> RookieMission;
extern Table<int, RookieRewardEntity> RookieReward;

// Returns the highest number of points that has a reward, or -1 if there are no rewards.
int GetMaxRookiePoints();
}  // namespace Base
