#include "battle/campaign/WaveSpawner.h"

#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
constexpr int triesAtOnce = 3;  // each attempt spawns at most one enemy

float SpawnRadius(int id) {
    return MathExtension::Random(id == ThiefId ? Tuning().RadiusSpawnEnemyThef : Tuning().RadiusSpawnEnemy);
}
}  // namespace

void WaveSpawner::OnWake() {
    Listen(On::StartNuclear, &WaveSpawner::OnStartNuclear);
    Listen(On::StopNuclear, &WaveSpawner::OnStopNuclear);
    Listen(On::DieEnemy, &WaveSpawner::OnDieEnemy);
}

void WaveSpawner::Start(const LevelEntity& next) {
    Stop();
    level = &next;
    for (const WaveEntity& plan : next.Wave) {
        Wave wave{.Entity = &plan};
        for (size_t i = 0; i < plan.IdEnemy.size(); i++) {
            auto* kind = Base::Enemy.Find(plan.IdEnemy[i]);
            if (!kind) continue;
            bool hasOwnRoom = i < plan.MaxAmount.size();  // otherwise the limit of the first enemy type applies
            wave.Groups.push_back({kind, plan.MaxAmount[hasOwnRoom ? i : 0]});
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
    const WaveEntity& plan = *waves[index].Entity;
    int from = plan.WaveTime.front(), until = plan.WaveTime.back();
    co_await Seconds(from);
    On::SpawnWave.Post(plan.Id);
    On::ChangeCameraSize.Post(plan.CameraSize);
    if (index > 0) CountSurvivors(index);

    bool isBossLevel = level->Mission.Type == MissionType::KillBoss;
    while (ElapsedSeconds <= until) {
        if (!Paused && ElapsedSeconds >= from) {
            SpawnBatch(waves[index]);
            if (isBossLevel) co_return;
            co_await Seconds(plan.IntervalSpawn);
        }
        co_await NextStep();
    }
}

void WaveSpawner::CountSurvivors(int index) {
    for (const Enemy* enemy : waves[index - 1].Enemies)
        for (EnemyGroup& turn : waves[index].Groups)
            if (enemy && !enemy->IsDead() && enemy->Entity == turn.Entity) turn.Count++;
}

void WaveSpawner::SpawnBatch(Wave& wave) {
    for (EnemyGroup& turn : wave.Groups)
        if (IsBoss(turn)) SpawnEnemy(wave, turn);
    for (int i = 0; i < triesAtOnce && !wave.Groups.empty(); i++) {
        EnemyGroup& turn = wave.Groups[MathExtension::RandomIndex(wave.Groups)];
        if (!IsBoss(turn)) SpawnEnemy(wave, turn);
    }
}

void WaveSpawner::SpawnEnemy(Wave& wave, EnemyGroup& group) {
    if (group.Count >= group.MaxCount) return;
    group.Count += group.Entity->Capacity;
    bool isBoss = IsBoss(group);
    Point where = isBoss ? posBoss->WorldPosition()
                         : GetFreePositionAround(Player::S()->Position(), SpawnRadius(group.Entity->Id));
    Enemy* enemy = Factory::S()->SpawnEnemy(group.Entity->Id, where, wave.Entity->HpBounus, wave.Entity->DmgBounus);
    if (!enemy) return;
    wave.Enemies.push_back(enemy);
    if (group.Entity->Rarity == MonsterRarity::Elite) {
        hasElite = true;
        elitePause = Paused.Acquire();
    }
    if (isBoss) On::SpawnBoss.Post(*enemy);
    else On::SpawnEnemy.Post(*enemy);
}

void WaveSpawner::OnDieEnemy(const EnemyDieData& death) {
    for (Wave& wave : waves)
        for (EnemyGroup& turn : wave.Groups)
            if (turn.Entity->Id == death.Id) turn.Count = std::max(0, turn.Count - turn.Entity->Capacity);
}

COMPONENT(WaveSpawner)
