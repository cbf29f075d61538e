#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

ENUM(MissionType, Kill, Survive, Destination, Collect, Defense, KillBoss, Time)

// The goal of a level. The text format is "Kill", "KillBoss;7" (ID of the enemy) or "Time;120" (seconds).
struct MissionEntity {
    MissionType Type = MissionType::Kill;
    int Kills = 0;    // number of enemies in all waves of the level; only for Kill
    int Boss = -1;    // ID of the enemy; only for KillBoss
    int Seconds = 0;  // only for Time
    bool operator==(const MissionEntity&) const = default;
};
bool FromText(std::string_view text, MissionEntity& result);
std::string ToText(const MissionEntity& mission);

// A wave of enemies, which spawns its enemy types in random order.
struct WaveEntity {
    int Id = 0;
    std::vector<int> IdEnemy;      // enemy types
    std::vector<int> AmountSpawn;  // number of enemies of each type that counts towards the goal of a Kill level
    std::vector<int> MaxAmount;    // limit for the total capacity of the living enemies of each type
    // Times in seconds. The wave starts at the first entry, and stops spawning enemies at the last entry.
    std::vector<int> WaveTime;
    float Delay = 0;
    float IntervalSpawn = 0;  // seconds between two spawns
    float HpBounus = 0;       // multiplies health by 1 + HpBounus
    float DmgBounus = 0;
    float CameraSize = 0;
    FIELDS(IdEnemy, AmountSpawn, MaxAmount, WaveTime, Delay, IntervalSpawn, HpBounus, DmgBounus, CameraSize)

    int CountEnemies() const;
};

struct LevelEntity {
    int Id = 0;
    int Map = 0;  // the scene's name, which is a number
    MissionEntity Mission;
    std::vector<LootData> Reward;
    Rows<int, WaveEntity> Wave;
    FIELDS(Map, Mission, Reward)
};

struct ZoneEntity {
    int Id = 0;
    float LimitHp = 0;              // SubtractDmg applies at or below this fraction of health
    float SubtractDmg = 0;          // factor for the damage that the hero takes at low health
    std::vector<double> LimitDrop;  // thresholds for RateDrop, as fractions of health in descending order
    std::vector<double> RateDrop;   // probability that a kill drops health, for each threshold in LimitDrop
    int MaxDrop = 0;                // maximum number of health drops in a run
    Rows<int, LevelEntity> Level;
    FIELDS(LimitHp, SubtractDmg, LimitDrop, RateDrop, MaxDrop)

    // Returns the ID of the boss in the zone's last level, or -1 if it has none.
    int GetBossId() const;
};

namespace Base {
// The 70 zones of the campaign, and the zones of the events.
extern Table<int, ZoneEntity> Zone;
}  // namespace Base
