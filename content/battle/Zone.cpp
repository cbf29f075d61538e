#include "content/battle/Zone.h"

#include "content/database/Tokens.h"
#include "framework/Constant.h"

namespace {
// A row of the file: a wave, with what belongs to its level and its zone.
struct ZoneRow {
    int IdZone = 0, IdLevel = 0, IdWave = 0;
    ZoneEntity Zone;
    LevelEntity Level;
    WaveEntity Wave;

    void EachField(const FieldVisitor& visit) const {
        static const auto names = SplitNames(
            "IdZone, LimitHp, SubtractDmg, LimitDrop, RateDrop, MaxDrop, IdLevel, Map, Mission, Reward, IdWave, "
            "IdEnemy, AmountSpawn, MaxAmount, WaveTime, Delay, IntervalSpawn, HpBounus, DmgBounus, CameraSize");
        VisitFields(visit, names, IdZone, Zone.LimitHp, Zone.SubtractDmg, Zone.LimitDrop, Zone.RateDrop, Zone.MaxDrop,
                    IdLevel, Level.Map, Level.Mission, Level.Reward, IdWave, Wave.IdEnemy, Wave.AmountSpawn,
                    Wave.MaxAmount, Wave.WaveTime, Wave.Delay, Wave.IntervalSpawn, Wave.HpBounus, Wave.DmgBounus,
                    Wave.CameraSize);
    }
};

// What belongs to a zone or a level counts in its first row; a wave that is already there is left out.
void AddWave(Rows<int, ZoneEntity>& zones, ZoneRow&& row) {
    row.Zone.Id = row.IdZone;
    row.Level.Id = row.IdLevel;
    row.Wave.Id = row.IdWave;
    if (row.Wave.CameraSize == 0) row.Wave.CameraSize = Constant::DefaultCameraSize;

    LevelEntity& level = zones.Add(row.IdZone, std::move(row.Zone)).Level.Add(row.IdLevel, std::move(row.Level));
    if (level.Wave.Find(row.IdWave)) return;
    if (level.Mission.Type == MissionType::Kill)
        for (int amount : row.Wave.AmountSpawn) level.Mission.Data += amount;
    level.Wave.Add(row.IdWave, std::move(row.Wave));
}

// Whether a mission says a number after its name.
bool Counts(MissionType type) { return type != MissionType::Kill && type != MissionType::Destination; }
}  // namespace

Table<int, ZoneEntity> Base::Zone{"Zone", AddWave};

int ZoneEntity::Boss() const {
    auto& last = Level[Level.size() - 1].Mission;
    return last.Type == MissionType::KillBoss ? last.Data : -1;
}

bool FromText(std::string_view text, MissionEntity& to) {
    Tokens tokens(text);
    MissionEntity read;
    tokens.Read(0, read.Type);
    if (Counts(read.Type) && !tokens.Read(1, read.Data)) return false;
    to = read;
    return true;
}

std::string ToText(const MissionEntity& m) {
    return NameOf(m.Type) + (Counts(m.Type) ? ";" + std::to_string(m.Data) : "");
}
