// Spawns the enemies of a level. A level consists of waves, and a wave of groups, one for each enemy type. Each group
// has a capacity, so that there are never too many enemies of one type. Large enemies need more of it than small ones.
#include "battle/campaign/WaveSpawner.h"

#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "save/run/Level.h"

namespace {
constexpr int attemptsPerBatch = 3;  // each attempt spawns at most one enemy

float GetSpawnRadius(int enemyId) {
    return MathExtension::Random(enemyId == ThiefId ? Tuning().RadiusSpawnEnemyThef : Tuning().RadiusSpawnEnemy);
}
}  // namespace

void WaveSpawner::OnWake() {
    Listen(On::StartNuclear, &WaveSpawner::OnNuclearExplosionStarted);
    Listen(On::StopNuclear, &WaveSpawner::OnNuclearExplosionEnded);
    Listen(On::DieEnemy, &WaveSpawner::OnEnemyDied);
}

void WaveSpawner::Start(const LevelEntity& newLevel) {
    Stop();
    level = &newLevel;
    for (const WaveEntity& waveEntity : newLevel.Wave) waves.push_back(CreateWave(waveEntity));
    const Wave* previousWave = nullptr;
    for (Wave& wave : waves) {
        Run(wave.Spawning, RunWave(&wave, previousWave), TimingTag::Zone);
        previousWave = &wave;
    }
}

WaveSpawner::Wave WaveSpawner::CreateWave(const WaveEntity& waveEntity) {
    Wave wave{.Entity = &waveEntity};
    for (size_t i = 0; i < waveEntity.IdEnemy.size(); i++) {
        const EnemyEntity* enemyType = Base::Enemy.Find(waveEntity.IdEnemy[i]);
        if (!enemyType) continue;
        // Enemy types without their own limit use the limit of the first type.
        bool hasOwnLimit = i < waveEntity.MaxAmount.size();
        int maxCapacity = hasOwnLimit ? waveEntity.MaxAmount[i] : waveEntity.MaxAmount.front();
        wave.Groups.push_back({.EnemyType = enemyType, .MaxCapacity = maxCapacity});
    }
    return wave;
}

void WaveSpawner::Stop() {
    for (Wave& wave : waves) wave.Spawning.Kill();
    waves.clear();
    elitePause.Release();
    hasElite = false;
}

Routine WaveSpawner::RunWave(Wave* wave, const Wave* previousWave) {
    const WaveEntity& waveEntity = *wave->Entity;
    const int startTime = waveEntity.WaveTime.front();
    co_await Seconds(startTime);
    On::SpawnWave.Post(waveEntity.Id);
    On::ChangeCameraSize.Post(waveEntity.CameraSize);
    if (previousWave) CarryOverLivingEnemies(*previousWave, *wave);
    co_await SpawnBatchesUntilWaveEnds(wave);
}

Routine WaveSpawner::SpawnBatchesUntilWaveEnds(Wave* wave) {
    const WaveEntity& waveEntity = *wave->Entity;
    const int startTime = waveEntity.WaveTime.front(), endTime = waveEntity.WaveTime.back();
    const bool spawnsOnlyOneBatch = level->Mission.Type == MissionType::KillBoss;
    while (Live::Level.CurrentSecond <= endTime) {
        // In levels without a time limit, only waves that start at 0 are active.
        const bool isWaveActive = Live::Level.CurrentSecond >= startTime;
        if (isWaveActive && !Paused) {
            SpawnEnemyBatch(*wave);
            if (spawnsOnlyOneBatch) co_return;
            co_await Seconds(waveEntity.IntervalSpawn);
        }
        co_await NextStep();
    }
}

// Lets survivors of the previous wave use the capacity of the new wave. Each survivor counts as 1, even if its type
// needs more, so that the new wave is not delayed for long.
void WaveSpawner::CarryOverLivingEnemies(const Wave& previousWave, Wave& newWave) {
    for (const Enemy* enemy : previousWave.SpawnedEnemies) {
        const bool hasSurvived = enemy && !enemy->IsDead();
        if (!hasSurvived) continue;
        for (EnemyGroup& group : newWave.Groups)
            if (enemy->Entity == group.EnemyType) group.UsedCapacity++;
    }
}

void WaveSpawner::SpawnEnemyBatch(Wave& wave) {
    for (EnemyGroup& group : wave.Groups)
        if (IsBoss(group)) SpawnEnemyIfRoom(wave, group);
    for (int i = 0; i < attemptsPerBatch && !wave.Groups.empty(); i++) {
        EnemyGroup& group = wave.Groups[MathExtension::RandomIndex(wave.Groups)];
        if (!IsBoss(group)) SpawnEnemyIfRoom(wave, group);
    }
}

void WaveSpawner::SpawnEnemyIfRoom(Wave& wave, EnemyGroup& group) {
    const bool hasRoom = group.UsedCapacity < group.MaxCapacity;
    if (!hasRoom) return;
    group.UsedCapacity += group.EnemyType->Capacity;  // even if no enemy can spawn, which is rare
    if (Enemy* enemy = SpawnEnemy(wave, group)) RegisterEnemy(wave, group, *enemy);
}

void WaveSpawner::RegisterEnemy(Wave& wave, const EnemyGroup& group, Enemy& enemy) {
    wave.SpawnedEnemies.push_back(&enemy);
    if (group.EnemyType->Rarity == MonsterRarity::Elite) OnEliteSpawned();
    if (IsBoss(group)) On::SpawnBoss.Post(enemy);
    else On::SpawnEnemy.Post(enemy);
}

Enemy* WaveSpawner::SpawnEnemy(const Wave& wave, const EnemyGroup& group) const {
    const float healthBonus = wave.Entity->HpBounus, damageBonus = wave.Entity->DmgBounus;
    return Factory::GetCurrent()->SpawnEnemy(group.EnemyType->Id, ChooseSpawnPosition(group), healthBonus, damageBonus);
}

// The next level or the end of a nuclear explosion releases the pause.
void WaveSpawner::OnEliteSpawned() {
    hasElite = true;
    elitePause = Paused.SetTemporarily();
}

void WaveSpawner::OnNuclearExplosionStarted() { nuclearPause = Paused.SetTemporarily(); }

void WaveSpawner::OnNuclearExplosionEnded() {
    nuclearPause.Release();
    elitePause.Release();
}

Point WaveSpawner::ChooseSpawnPosition(const EnemyGroup& group) const {
    if (IsBoss(group)) return posBoss->WorldPosition();
    return GetFreePositionAround(GetPlayer()->Position(), GetSpawnRadius(group.EnemyType->Id));
}

// Frees the capacity in all waves, because a survivor of the previous wave counts in two of them.
void WaveSpawner::OnEnemyDied(const EnemyDieData& death) {
    for (Wave& wave : waves)
        for (EnemyGroup& group : wave.Groups)
            if (group.EnemyType->Id == death.Id)
                group.UsedCapacity = std::max(0, group.UsedCapacity - group.EnemyType->Capacity);
}

COMPONENT(WaveSpawner);
