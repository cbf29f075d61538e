#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

ENUM(MissionType, Kill, Survive, Destination, Collect, Defense, KillBoss, Time)

// What clears a level: "Kill", "KillBoss;7", "Time;120".
struct MissionEntity {
    MissionType Type = MissionType::Kill;
    int Kills = 0;    // of Kill: all enemies of the level's waves
    int Boss = -1;    // of KillBoss: the enemy's id
    int Seconds = 0;  // of Time
    bool operator==(const MissionEntity&) const = default;
};
bool FromText(std::string_view text, MissionEntity& result);
std::string ToText(const MissionEntity& value);

// Enemies that come in turns, one kind after the other.
struct WaveEntity {
    int Id = 0;
    std::vector<int> IdEnemy;      // of each turn
    std::vector<int> AmountSpawn;  // of each turn
    std::vector<int> MaxAmount;    // of each turn: how much room its living enemies may take
    std::vector<int> WaveTime;     // first, the seconds before it starts; last, the second of a Time level when it ends
    float Delay = 0;
    float IntervalSpawn = 0;  // seconds
    float HpBounus = 0;       // health x (1 + HpBounus)
    float DmgBounus = 0;
    float CameraSize = 0;
};

struct LevelEntity {
    int Id = 0;
    int Map = 0;  // the scene of that name
    MissionEntity Mission;
    std::vector<LootData> Reward;
    Rows<int, WaveEntity> Wave;
};

struct ZoneEntity {
    int Id = 0;
    float LimitHp = 0;              // at this fraction of health and below ...
    float SubtractDmg = 0;          // ... the hero takes only this much of the damage
    std::vector<double> LimitDrop;  // at these fractions of health, highest first, ...
    std::vector<double> RateDrop;   // ... a kill drops health with this chance
    int MaxDrop = 0;                // at most so often in a run
    Rows<int, LevelEntity> Level;

    // The boss that waits at its end, or -1.
    int Boss() const;
};

namespace Base {
// The campaign's 70 zones and those of the events.
extern Table<int, ZoneEntity> Zone;
}  // namespace Base
