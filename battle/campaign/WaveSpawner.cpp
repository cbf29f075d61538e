// Spawns the enemies of a level, which consists of waves. Each wave has a time span, in which it spawns a batch of
// enemies at regular intervals. No enemies spawn during a nuclear explosion or after an elite has appeared
// (CanSpawn()).
//
// A wave has a group for each enemy type. Each group has a capacity, so that there are never too many enemies of one
// type. Large enemies need more of it than small ones.
#include "battle/campaign/WaveSpawner.h"

#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "save/run/Level.h"

COMPONENT(WaveSpawner);

void WaveSpawner::OnWake() {
    Listen(On::StartNuclear, &WaveSpawner::OnNuclearExplosionStarted);
    Listen(On::StopNuclear, &WaveSpawner::OnNuclearExplosionEnded);
    Listen(On::DieEnemy, &WaveSpawner::OnEnemyDied);
}

void WaveSpawner::Start(const LevelEntity& newLevel) {
    Stop();
    level = &newLevel;
    for (const WaveEntity& waveEntity : newLevel.Wave) waves.emplace_back(waveEntity);
    // The routines keep pointers to their waves. `waves` does not change until Stop() ends the routines.
    const Wave* previousWave = nullptr;
    for (Wave& wave : waves) {
        Run(wave.Spawning, RunWave(&wave, previousWave), TimingTag::Zone);
        previousWave = &wave;
    }
}

void WaveSpawner::Stop() {
    for (Wave& wave : waves) wave.Spawning.Kill();
    waves.clear();
    hasSpawnedElite = false;
    isStoppedByElite = false;
}

Routine WaveSpawner::RunWave(Wave* wave, const Wave* previousWave) {
    co_await Seconds(wave->StartTime());
    On::SpawnWave.Post(wave->Entity->Id);
    On::ChangeCameraSize.Post(wave->Entity->CameraSize);
    if (previousWave) wave->CountSurvivors(*previousWave);

    const bool spawnsOnlyOneBatch = level->Mission.Type == MissionType::KillBoss;
    while (IsWaveActive(*wave)) {
        if (CanSpawn()) {
            SpawnEnemyBatch(*wave);
            if (spawnsOnlyOneBatch) co_return;
            co_await Seconds(wave->Entity->IntervalSpawn);
        }
        co_await NextStep();
    }
}

// Without a time limit, a level has no clock. Its first wave lasts until the level ends, and the others stay empty.
bool WaveSpawner::IsWaveActive(const Wave& wave) const {
    const bool hasTimeLimit = level->Mission.Type == MissionType::Time;
    if (!hasTimeLimit) return wave.StartTime() == 0;
    const int currentSecond = Live::Level.CurrentSecond;
    return currentSecond >= wave.StartTime() && currentSecond <= wave.EndTime();
}

// Spawns the boss if the wave has one, and up to three other enemies: a random pick has no effect if it selects the
// boss or a group without room.
void WaveSpawner::SpawnEnemyBatch(Wave& wave) {
    constexpr int maxNormalEnemies = 3;
    for (EnemyGroup& group : wave.Groups)
        if (IsBoss(group) && group.HasRoom()) SpawnEnemy(wave, group);
    for (int i = 0; i < maxNormalEnemies && !wave.Groups.empty(); i++) {
        EnemyGroup& group = wave.Groups[MathExtension::RandomIndex(wave.Groups)];
        if (!IsBoss(group) && group.HasRoom()) SpawnEnemy(wave, group);
    }
}

void WaveSpawner::SpawnEnemy(Wave& wave, EnemyGroup& group) {
    const EnemyEntity& enemyType = *group.EnemyType;
    const float healthBonus = wave.Entity->HpBounus, damageBonus = wave.Entity->DmgBounus;
    Enemy* enemy =
        Factory::GetCurrent()->SpawnEnemy(enemyType.Id, ChooseSpawnPosition(group), healthBonus, damageBonus);
    if (!enemy) return;
    group.UsedCapacity += enemyType.Capacity;
    wave.SpawnedEnemies.push_back(enemy);
    if (enemyType.Rarity == MonsterRarity::Elite) OnEliteSpawned();
    if (IsBoss(group)) On::SpawnBoss.Post(*enemy);
    else On::SpawnEnemy.Post(*enemy);
}

Point WaveSpawner::ChooseSpawnPosition(const EnemyGroup& group) const {
    if (IsBoss(group)) return posBoss->WorldPosition();
    const bool isThief = group.EnemyType->Id == ThiefId;
    const Vec distanceRange = isThief ? Tuning().RadiusSpawnEnemyThef : Tuning().RadiusSpawnEnemy;
    return GetFreePositionAround(GetPlayer()->Position(), distanceRange);
}

// Frees the capacity in all waves, because a survivor of the previous wave counts in two of them.
void WaveSpawner::OnEnemyDied(const EnemyDieData& death) {
    for (Wave& wave : waves)
        for (EnemyGroup& group : wave.Groups)
            if (group.EnemyType->Id == death.Id) group.FreeCapacityOfDeadEnemy();
}

// The level remembers the elite until its end, but a nuclear explosion lets the waves continue.
void WaveSpawner::OnEliteSpawned() {
    hasSpawnedElite = true;
    isStoppedByElite = true;
}

void WaveSpawner::OnNuclearExplosionStarted() { isNuclearExplosionActive = true; }

// The explosion kills all normal enemies. So new ones spawn afterwards, even if an elite has stopped the waves before.
void WaveSpawner::OnNuclearExplosionEnded() {
    isNuclearExplosionActive = false;
    isStoppedByElite = false;
}
