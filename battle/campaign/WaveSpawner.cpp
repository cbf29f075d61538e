#include "battle/campaign/WaveSpawner.h"

#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
constexpr int attemptsPerBatch = 3;  // each attempt spawns at most one enemy

float GetSpawnRadius(int id) {
    return MathExtension::Random(id == ThiefId ? Tuning().RadiusSpawnEnemyThef : Tuning().RadiusSpawnEnemy);
}
}  // namespace

void WaveSpawner::OnWake() {
    Listen(On::StartNuclear, &WaveSpawner::OnNuclearExplosionStarted);
    Listen(On::StopNuclear, &WaveSpawner::OnNuclearExplosionEnded);
    Listen(On::DieEnemy, &WaveSpawner::OnDieEnemy);
}

void WaveSpawner::Start(const LevelEntity& next) {
    Stop();
    level = &next;
    for (const WaveEntity& waveEntity : next.Wave) {
        Wave wave{.Entity = &waveEntity};
        for (size_t i = 0; i < waveEntity.IdEnemy.size(); i++) {
            auto* enemyType = Base::Enemy.Find(waveEntity.IdEnemy[i]);
            if (!enemyType) continue;
            // Enemy types without their own limit use the limit of the first type.
            bool hasOwnLimit = i < waveEntity.MaxAmount.size();
            wave.Groups.push_back({enemyType, waveEntity.MaxAmount[hasOwnLimit ? i : 0]});
        }
        waves.push_back(std::move(wave));
    }
    for (int i = 0; i < int(waves.size()); i++) Run(waves[i].Spawning, SpawnWave(i), TimingTag::Zone);
}

void WaveSpawner::Stop() {
    for (Wave& wave : waves) wave.Spawning.Kill();
    waves.clear();
    elitePause.Release();
    hasElite = false;
    ElapsedSeconds = 0;
}

Routine WaveSpawner::SpawnWave(int index) {
    const WaveEntity& waveEntity = *waves[index].Entity;
    int startTime = waveEntity.WaveTime.front();
    int endTime = waveEntity.WaveTime.back();
    co_await Seconds(startTime);
    On::SpawnWave.Post(waveEntity.Id);
    On::ChangeCameraSize.Post(waveEntity.CameraSize);
    if (index > 0) AddSurvivorsToWave(index);

    bool isBossLevel = level->Mission.Type == MissionType::KillBoss;
    while (ElapsedSeconds <= endTime) {
        if (!Paused && ElapsedSeconds >= startTime) {
            SpawnEnemyBatch(waves[index]);
            if (isBossLevel) co_return;
            co_await Seconds(waveEntity.IntervalSpawn);
        }
        co_await NextStep();
    }
}

void WaveSpawner::AddSurvivorsToWave(int index) {
    for (const Enemy* enemy : waves[index - 1].Enemies)
        for (EnemyGroup& group : waves[index].Groups)
            if (enemy && !enemy->IsDead() && enemy->Entity == group.Entity) group.Count++;
}

void WaveSpawner::SpawnEnemyBatch(Wave& wave) {
    for (EnemyGroup& group : wave.Groups)
        if (IsBoss(group)) SpawnEnemy(wave, group);
    for (int i = 0; i < attemptsPerBatch && !wave.Groups.empty(); i++) {
        EnemyGroup& group = wave.Groups[MathExtension::RandomIndex(wave.Groups)];
        if (!IsBoss(group)) SpawnEnemy(wave, group);
    }
}

void WaveSpawner::SpawnEnemy(Wave& wave, EnemyGroup& group) {
    if (group.Count >= group.MaxCount) return;
    group.Count += group.Entity->Capacity;
    bool isBoss = IsBoss(group);
    Point position = isBoss ? posBoss->WorldPosition()
                            : GetFreePositionAround(Player::S()->Position(), GetSpawnRadius(group.Entity->Id));
    Enemy* enemy =
        Factory::GetCurrent()->SpawnEnemy(group.Entity->Id, position, wave.Entity->HpBounus, wave.Entity->DmgBounus);
    if (!enemy) return;
    wave.Enemies.push_back(enemy);
    if (group.Entity->Rarity == MonsterRarity::Elite) {
        hasElite = true;
        elitePause = Paused.SetTemporarily();
    }
    if (isBoss) On::SpawnBoss.Post(*enemy);
    else On::SpawnEnemy.Post(*enemy);
}

void WaveSpawner::OnDieEnemy(const EnemyDieData& death) {
    for (Wave& wave : waves)
        for (EnemyGroup& group : wave.Groups)
            if (group.Entity->Id == death.Id) group.Count = std::max(0, group.Count - group.Entity->Capacity);
}

COMPONENT(WaveSpawner)
