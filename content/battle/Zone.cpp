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

    void ForEachField(const FieldVisitor& visit) const {
        static const auto names = Split(
            "IdZone, LimitHp, SubtractDmg, LimitDrop, RateDrop, MaxDrop, IdLevel, Map, Mission, Reward, IdWave, "
            "IdEnemy, AmountSpawn, MaxAmount, WaveTime, Delay, IntervalSpawn, HpBounus, DmgBounus, CameraSize",
            ',');
        VisitFields(visit, names, IdZone, Zone.LimitHp, Zone.SubtractDmg, Zone.LimitDrop, Zone.RateDrop, Zone.MaxDrop,
                    IdLevel, Level.Map, Level.Mission, Level.Reward, IdWave, Wave.IdEnemy, Wave.AmountSpawn,
                    Wave.MaxAmount, Wave.WaveTime, Wave.Delay, Wave.IntervalSpawn, Wave.HpBounus, Wave.DmgBounus,
                    Wave.CameraSize);
    }
};

// Adds a wave to its level and zone. Takes the values of a zone or level from its first row. Ignores duplicate waves.
void AddWave(Rows<int, ZoneEntity>& zones, ZoneRow&& row) {
    row.Zone.Id = row.IdZone;
    row.Level.Id = row.IdLevel;
    row.Wave.Id = row.IdWave;
    if (row.Wave.CameraSize == 0) row.Wave.CameraSize = Constant::DefaultCameraSize;

    LevelEntity& level = zones.Add(row.IdZone, std::move(row.Zone)).Level.Add(row.IdLevel, std::move(row.Level));
    if (level.Wave.Find(row.IdWave)) return;
    if (level.Mission.Type == MissionType::Kill)
        for (int amount : row.Wave.AmountSpawn) level.Mission.Kills += amount;
    level.Wave.Add(row.IdWave, std::move(row.Wave));
}

// Returns the member that stores the number after the mission's type, or nullptr if this type has no number.
template <class Mission>
auto* GetNumberMember(Mission& mission) {
    if (mission.Type == MissionType::KillBoss) return &mission.Boss;
    bool hasNoNumber = mission.Type == MissionType::Kill || mission.Type == MissionType::Destination;
    return hasNoNumber ? nullptr : &mission.Seconds;
}
}  // namespace

Table<int, ZoneEntity> Base::Zone{"Zone", AddWave};

int ZoneEntity::GetBossId() const { return Level[Level.size() - 1].Mission.Boss; }

bool FromText(std::string_view text, MissionEntity& result) {
    Tokens tokens(text);
    MissionEntity parsed;
    tokens.Read(0, parsed.Type);
    int* number = GetNumberMember(parsed);
    if (number && !tokens.Read(1, *number)) return false;
    result = parsed;
    return true;
}

std::string ToText(const MissionEntity& mission) {
    auto* number = GetNumberMember(mission);
    return GetEnumName(mission.Type) + (number ? ";" + std::to_string(*number) : "");
}
