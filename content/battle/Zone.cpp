// Loads the zones of the campaign. A zone consists of levels, and a level of waves. The table contains a row for
// each wave.
#include "content/battle/Zone.h"

#include "content/database/Tokens.h"
#include "framework/Constant.h"

namespace {
// A row of the table's file. It contains a wave, and repeats the columns of its level and its zone.
struct ZoneRow {
    int IdZone = 0, IdLevel = 0, IdWave = 0;
    ZoneEntity Zone;
    LevelEntity Level;
    WaveEntity Wave;

    // Replaces FIELDS, which would use names such as "Zone.LimitHp" for the column "LimitHp".
    void ForEachField(const FieldVisitor& visit) const {
        VisitZoneFields(visit);
        VisitLevelFields(visit);
        VisitWaveFields(visit);
    }

private:
    void VisitZoneFields(const FieldVisitor& visit) const {
        static const std::vector<std::string> names{"IdZone",    "LimitHp",  "SubtractDmg",
                                                    "LimitDrop", "RateDrop", "MaxDrop"};
        VisitFields(visit, names, IdZone, Zone.LimitHp, Zone.SubtractDmg, Zone.LimitDrop, Zone.RateDrop, Zone.MaxDrop);
    }
    void VisitLevelFields(const FieldVisitor& visit) const {
        static const std::vector<std::string> names{"IdLevel", "Map", "Mission", "Reward"};
        VisitFields(visit, names, IdLevel, Level.Map, Level.Mission, Level.Reward);
    }
    void VisitWaveFields(const FieldVisitor& visit) const {
        static const std::vector<std::string> names{"IdWave",    "IdEnemy",   "AmountSpawn",   "MaxAmount",
                                                    "WaveTime",  "Delay",     "IntervalSpawn", "HpBounus",
                                                    "DmgBounus", "CameraSize"};
        VisitFields(visit, names, IdWave, Wave.IdEnemy, Wave.AmountSpawn, Wave.MaxAmount, Wave.WaveTime, Wave.Delay,
                    Wave.IntervalSpawn, Wave.HpBounus, Wave.DmgBounus, Wave.CameraSize);
    }
};

// Adds the enemies of a wave to the number of kills that the mission requires.
void CountKills(MissionEntity& mission, const WaveEntity& newWave) {
    if (mission.Type != MissionType::Kill) return;
    for (int enemyCount : newWave.AmountSpawn) mission.Kills += enemyCount;
}

// Adds a wave to its level and zone. The first row of a zone or level defines the values of that zone or level. Ignores
// duplicate waves, which the content check reports.
void AddWave(Rows<int, ZoneEntity>& zones, ZoneRow&& row) {
    row.Zone.Id = row.IdZone;
    row.Level.Id = row.IdLevel;
    row.Wave.Id = row.IdWave;
    if (row.Wave.CameraSize == 0) row.Wave.CameraSize = Constant::DefaultCameraSize;

    ZoneEntity& zone = zones.GetOrAdd(row.IdZone, std::move(row.Zone));
    LevelEntity& level = zone.Level.GetOrAdd(row.IdLevel, std::move(row.Level));
    const bool isNewWave = !level.Wave.Find(row.IdWave);
    if (isNewWave) CountKills(level.Mission, row.Wave);
    level.Wave.GetOrAdd(row.IdWave, std::move(row.Wave));
}

// Whether the text of a mission contains a number after the type, such as "KillBoss;7".
bool HasNumber(MissionType type) { return type != MissionType::Kill && type != MissionType::Destination; }
}  // namespace

Table<int, ZoneEntity> Base::Zone{"Zone", AddWave};

int ZoneEntity::GetBossId() const { return Level[Level.size() - 1].Mission.Boss; }

bool FromText(std::string_view text, MissionEntity& result) {
    const Tokens tokens(text);
    MissionEntity mission;
    tokens.Read(0, mission.Type);
    int& number = mission.Type == MissionType::KillBoss ? mission.Boss : mission.Seconds;
    if (HasNumber(mission.Type) && !tokens.Read(1, number)) return false;
    result = mission;
    return true;
}

std::string ToText(const MissionEntity& mission) {
    const int number = mission.Type == MissionType::KillBoss ? mission.Boss : mission.Seconds;
    return GetEnumName(mission.Type) + (HasNumber(mission.Type) ? ";" + std::to_string(number) : "");
}
