#include "battle/campaign/WaveSpawner.h"

#include "battle/fight/Factory.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Player.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
constexpr int triesAtOnce = 3;  // each brings one enemy, if his kind has room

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
        Wave wave{.Plan = &plan};
        for (size_t i = 0; i < plan.IdEnemy.size(); i++) {
            auto* kind = Base::Enemy.Find(plan.IdEnemy[i]);
            if (!kind) continue;
            bool hasOwnRoom = i < plan.MaxAmount.size();  // else that of the first counts for it too
            wave.Turns.push_back({kind, plan.MaxAmount[hasOwnRoom ? i : 0]});
        }
        waves.push_back(std::move(wave));
    }
    for (int i = 0; i < int(waves.size()); i++) Run(waves[i].Spawning, Spawning(i), TimingTag::Zone);
}

void WaveSpawner::Stop() {
    for (Wave& wave : waves) wave.Spawning.Kill();
    waves.clear();
    elite.Release();
    hasElite = false;
    Clock = 0;
}

Routine WaveSpawner::Spawning(int index) {
    const WaveEntity& plan = *waves[index].Plan;
    int from = plan.WaveTime.front(), until = plan.WaveTime.back();
    co_await Seconds(from);
    On::SpawnWave.Post(plan.Id);
    On::ChangeCameraSize.Post(plan.CameraSize);
    if (index > 0) MakeRoomForSurvivors(index);

    bool isBossLevel = level->Mission.Type == MissionType::KillBoss;
    while (Clock <= until) {
        if (!Paused && Clock >= from) {
            SpawnSome(waves[index]);
            if (isBossLevel) co_return;
            co_await Seconds(plan.IntervalSpawn);
        }
        co_await NextStep();
    }
}

void WaveSpawner::MakeRoomForSurvivors(int index) {
    for (const Enemy* enemy : waves[index - 1].Sent)
        for (Turn& turn : waves[index].Turns)
            if (enemy && !enemy->IsDead() && enemy->Entity == turn.Kind) turn.Taken++;
}

void WaveSpawner::SpawnSome(Wave& wave) {
    for (Turn& turn : wave.Turns)
        if (IsBoss(turn)) Spawn(wave, turn);
    for (int i = 0; i < triesAtOnce && !wave.Turns.empty(); i++) {
        Turn& turn = wave.Turns[MathExtension::RandomIndex(wave.Turns)];
        if (!IsBoss(turn)) Spawn(wave, turn);
    }
}

void WaveSpawner::Spawn(Wave& wave, Turn& turn) {
    if (turn.Taken >= turn.Room) return;
    turn.Taken += turn.Kind->Capacity;
    bool isBoss = IsBoss(turn);
    Point where =
        isBoss ? posBoss->WorldPosition() : FreePlaceAround(Player::S()->Position(), SpawnRadius(turn.Kind->Id));
    Enemy* enemy = Factory::S()->SpawnEnemy(turn.Kind->Id, where, wave.Plan->HpBounus, wave.Plan->DmgBounus);
    if (!enemy) return;
    wave.Sent.push_back(enemy);
    if (turn.Kind->Rarity == MonsterRarity::Elite) {
        hasElite = true;
        elite = Paused.Acquire();
    }
    if (isBoss) On::SpawnBoss.Post(*enemy);
    else On::SpawnEnemy.Post(*enemy);
}

void WaveSpawner::OnDieEnemy(const EnemyDieData& death) {
    for (Wave& wave : waves)
        for (Turn& turn : wave.Turns)
            if (turn.Kind->Id == death.Id) turn.Taken = std::max(0, turn.Taken - turn.Kind->Capacity);
}

COMPONENT(WaveSpawner)
