// Runs the levels of a zone in the campaign, from the first wave until the mission is complete.
#include "battle/campaign/ZoneLevels.h"

#include "battle/fight/Factory.h"
#include "engine/sound/Sound.h"
#include "framework/TimingTag.h"
#include "save/MissionManager.h"
#include "save/player/General.h"
#include "save/run/Level.h"
#include "save/run/Zone.h"
#include "services/analytics/FirebaseManager.h"

namespace {
Ref<ZoneLevels> current;

void ReportLevelStart() {
    FirebaseManager::OnLevelStart();
    Save::General.SetLastTimePlay();
    Save::MarkRecordsChanged();
}
}  // namespace

COMPONENT(ZoneLevels);

ZoneLevels* ZoneLevels::GetCurrent() { return current; }

void ZoneLevels::OnWake() {
    current = this;
    waves = GetComponent<WaveSpawner>();
    Listen(On::RunGame, &ZoneLevels::StartLevel);
    Listen(On::DieEnemy, &ZoneLevels::OnEnemyDied);
}

// The music already plays while the player chooses the first cards, before StartLevel() is called.
void ZoneLevels::OnStart() { PlayBattleMusic(); }

void ZoneLevels::PlayBattleMusic() {
    const std::string musicOfMap = "Main/" + Land;
    if (GetCurrentLevel().Mission.Type == MissionType::KillBoss) Sound::PlayMusic("BossMusic");
    else Sound::PlayMusic(Sound::HasSound(musicOfMap) ? musicOfMap : "Main");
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
    isTimeUp = bossDied = false;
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
    isTimeUp = true;
    LetPlayerHuntElites();
}

void ZoneLevels::LetPlayerHuntElites() {
    const bool hasElites = Factory::GetCurrent()->CountLivingEnemies(MonsterRarity::Elite) > 0;
    if (!hasElites) return;  // IsMissionComplete() is true now
    Factory::GetCurrent()->ClearEnemy(MonsterRarity::Normal);
    AnnounceEliteCount();
}

void ZoneLevels::AnnounceEliteCount() {
    On::KillElite.Post(Factory::GetCurrent()->CountLivingEnemies(MonsterRarity::Elite));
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
    return isTimeUp && Factory::GetCurrent()->CountLivingEnemies(MonsterRarity::Elite) == 0;
}

void ZoneLevels::EndLevel() {
    clock.Kill();
    boxSpawning.Kill();
    waves->Stop();
}
