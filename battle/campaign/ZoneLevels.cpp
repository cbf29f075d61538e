// Runs the levels of a zone in the campaign, from the first wave until the mission is complete.
#include "battle/campaign/ZoneLevels.h"

#include "battle/fight/Directions.h"
#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "battle/map/Drops.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "framework/TimingTag.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "save/run/Level.h"
#include "save/run/Zone.h"
#include "services/analytics/FirebaseManager.h"

namespace {
Ref<ZoneLevels> current;

// Spawns a box or barrel near the player unless `parent` already contains `maxCount` objects.
void SpawnNearPlayer(const Template& prefab, Object& parent, int maxCount) {
    if (int(parent.Children().size()) >= maxCount) return;
    Point position = GetFreePositionAround(GetPlayer()->Position(), Tuning().DistanceBoxSpawnToPlayer);
    Pool::Spawn(prefab, parent).SetWorldPosition(position);
}

// Drops a ring of experience orbs around the player at the start of a zone.
void DropFirstOrbs() {
    constexpr int orbCount = 10;
    for (int i = 0; i < orbCount; i++) {
        Vec offset = GetRandomDirection() * Constant::InitDropExpRadius;
        Drops::SpawnLoot(LootData(LootType::Exp1), GetPlayer()->Position() + offset);
    }
}

void ReportLevelStart() {
    FirebaseManager::OnLevelStart();
    Save::General.SetLastTimePlay();
    Save::MarkRecordsChanged();
}
}  // namespace

ZoneLevels* ZoneLevels::GetCurrent() { return current; }

void ZoneLevels::OnWake() {
    current = this;
    waves = GetComponent<WaveSpawner>();
    Listen(On::RunGame, &ZoneLevels::StartLevel);
    Listen(On::DieEnemy, &ZoneLevels::OnEnemyDied);
}

void ZoneLevels::OnStart() { PlayBattleMusic(); }

void ZoneLevels::PlayBattleMusic() {
    std::string landMusic = "Main/" + Land;
    if (GetCurrentLevel().Mission.Type == MissionType::KillBoss) Sound::PlayMusic("BossMusic");
    else Sound::PlayMusic(Sound::HasSound(landMusic) ? landMusic : "Main");
}

const LevelEntity& ZoneLevels::GetCurrentLevel() const { return Base::Zone[Live::Zone.Zone].Level[Live::Zone.Level]; }
bool ZoneLevels::IsLastLevel() const { return Live::Zone.Level + 1 >= int(Base::Zone[Live::Zone.Zone].Level.size()); }

void ZoneLevels::StartLevel() {
    StopPreviousLevel();
    PlayBattleMusic();
    StartSpawning();
    ReportLevelStart();
    const bool isFirstLevel = Live::Zone.Level == 0;
    if (isFirstLevel) DropFirstOrbs();
}

void ZoneLevels::StopPreviousLevel() {
    EndLevel();
    Live::Level.Clear();
    bossDied = false;
}

void ZoneLevels::StartSpawning() {
    const LevelEntity& level = GetCurrentLevel();
    const MissionEntity& mission = level.Mission;
    waves->Start(level);
    if (mission.Type == MissionType::Time) Run(clock, RunLevelCountdown(mission.Seconds), TimingTag::Zone);
    if (mission.Type != MissionType::KillBoss) Run(boxSpawning, SpawnBoxes(), TimingTag::SpawnBox, Segment::Slow);
}

Routine ZoneLevels::RunLevelCountdown(int duration) {
    LevelData& level = Live::Level;
    for (level.CurrentSecond = 1; level.CurrentSecond <= duration; level.CurrentSecond++) {
        const int remainingSeconds = duration - level.CurrentSecond;
        On::ZoneSpawnTime.Post(remainingSeconds);
        co_await Seconds(1);
    }
    LetPlayerHuntElites();
}

void ZoneLevels::LetPlayerHuntElites() {
    const bool hasElites = Factory::GetCurrent()->CountLivingEnemies(MonsterRarity::Elite) > 0;
    if (!hasElites) return;  // the level is over
    Factory::GetCurrent()->ClearEnemy(MonsterRarity::Normal);
    AnnounceEliteCount();
}

void ZoneLevels::AnnounceEliteCount() {
    On::KillElite.Post(Factory::GetCurrent()->CountLivingEnemies(MonsterRarity::Elite));
}

Routine ZoneLevels::SpawnBoxes() {
    for (;;) {
        SpawnNearPlayer(*boxPrbs, *boxes, Tuning().MaxBox);
        if (barrelPrb) SpawnNearPlayer(*barrelPrb, *barrels, MaxBarrels);
        co_await Seconds(Tuning().CooldownSpawnBox);
    }
}

void ZoneLevels::OnEnemyDied(const EnemyDieData& death) {
    MissionManager::StackEnemyKilled();
    Live::Level.IncreaseKill(1);
    if (death.Id == GetCurrentLevel().Mission.Boss) bossDied = true;
    if (death.Rarity == MonsterRarity::Elite) AnnounceEliteCount();
    On::KillEnemy.Post(death);
}

bool ZoneLevels::IsMissionComplete() const {
    const MissionEntity& mission = GetCurrentLevel().Mission;
    if (mission.Type == MissionType::Kill) return Live::Level.Kill >= mission.Kills;
    if (mission.Type == MissionType::KillBoss) return bossDied;
    const bool isTimeUp = Live::Level.CurrentSecond > mission.Seconds;
    return isTimeUp && Factory::GetCurrent()->CountLivingEnemies(MonsterRarity::Elite) == 0;
}

void ZoneLevels::EndLevel() {
    clock.Kill();
    boxSpawning.Kill();
    waves->Stop();
}

COMPONENT(ZoneLevels);
