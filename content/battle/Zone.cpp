// Loads the zones of the campaign. A zone consists of levels, and a level of waves. The table contains a row for each
// wave, which repeats the columns of its level and its zone.
#include "content/battle/Zone.h"

#include <numeric>

#include "content/database/Tokens.h"
#include "framework/Constant.h"

namespace {
struct ZoneRow {
    int IdZone = 0, IdLevel = 0, IdWave = 0;
    ZoneEntity Zone;
    LevelEntity Level;
    WaveEntity Wave;

    void ForEachField(const FieldVisitor& visit) const {
        VisitFields(visit, {"IdZone", "IdLevel", "IdWave"}, IdZone, IdLevel, IdWave);
        Zone.ForEachField(visit);
        Level.ForEachField(visit);
        Wave.ForEachField(visit);
    }
};

// Adds a wave to its level and zone. The first row of a zone or level defines the values of that zone or level. Ignores
// duplicate waves, which the content check reports.
void AddWave(Rows<int, ZoneEntity>& zones, ZoneRow&& row) {
    row.Zone.Id = row.IdZone;
    row.Level.Id = row.IdLevel;
    row.Wave.Id = row.IdWave;
    if (row.Wave.CameraSize == 0) row.Wave.CameraSize = Constant::DefaultCameraSize;

    ZoneEntity& zone = zones.GetOrAdd(row.IdZone, row.Zone);
    LevelEntity& level = zone.Level.GetOrAdd(row.IdLevel, row.Level);
    const bool isDuplicate = level.Wave.Find(row.IdWave) != nullptr;
    if (isDuplicate) return;
    // The player has to kill all enemies of such a level, so the table does not contain their number.
    if (level.Mission.Type == MissionType::Kill) level.Mission.Kills += row.Wave.CountEnemies();
    level.Wave.GetOrAdd(row.IdWave, std::move(row.Wave));
}

// Whether the text of a mission contains a duration, such as "Time;120".
bool HasDuration(MissionType type) {
    using enum MissionType;
    return type == Time || type == Survive || type == Collect || type == Defense;
}
}  // namespace

Table<int, ZoneEntity> Base::Zone{"Zone", AddWave};

int WaveEntity::CountEnemies() const { return std::accumulate(AmountSpawn.begin(), AmountSpawn.end(), 0); }

int ZoneEntity::GetBossId() const {
    const int lastLevelId = Level.size() - 1;  // the IDs of a zone's levels start at 0 and have no gaps
    return Level[lastLevelId].Mission.Boss;
}

bool FromText(std::string_view text, MissionEntity& result) {
    const Tokens tokens(text);
    MissionEntity mission;
    tokens.Read(0, mission.Type);  // an unknown type becomes Kill; the content check reports it
    const bool hasBoss = mission.Type == MissionType::KillBoss;
    if (hasBoss && !tokens.Read(1, mission.Boss)) return false;
    if (HasDuration(mission.Type) && !tokens.Read(1, mission.Seconds)) return false;
    result = mission;
    return true;
}

std::string ToText(const MissionEntity& mission) {
    std::string text = GetEnumName(mission.Type);
    if (mission.Type == MissionType::KillBoss) text += ";" + std::to_string(mission.Boss);
    if (HasDuration(mission.Type)) text += ";" + std::to_string(mission.Seconds);
    return text;
}
