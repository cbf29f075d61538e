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

// By all of a kind that live, whoever has brought them.
int RoomTakenBy(const EnemyEntity& kind) {
    int taken = 0;
    for (const Enemy* enemy : Factory::S()->Living())
        if (enemy->Entity == &kind) taken += kind.Capacity;
    return taken;
}
}  // namespace

void WaveSpawner::OnWake() {
    Listen(On::StartNuclear, &WaveSpawner::OnStartNuclear);
    Listen(On::StopNuclear, &WaveSpawner::OnStopNuclear);
}

void WaveSpawner::Start(const LevelEntity& next) {
    Stop();
    level = &next;
    for (const WaveEntity& plan : next.Wave) {
        Wave wave{&plan, {}, {}};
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

void WaveSpawner::SpawnSome(const Wave& wave) {
    for (const Turn& turn : wave.Turns)
        if (IsBoss(turn)) Spawn(*wave.Plan, turn);
    for (int i = 0; i < triesAtOnce && !wave.Turns.empty(); i++) {
        const Turn& turn = wave.Turns[MathExtension::RandomIndex(wave.Turns)];
        if (!IsBoss(turn)) Spawn(*wave.Plan, turn);
    }
}

void WaveSpawner::Spawn(const WaveEntity& plan, const Turn& turn) {
    if (RoomTakenBy(*turn.Kind) >= turn.Room) return;
    bool isBoss = IsBoss(turn);
    Point where =
        isBoss ? posBoss->WorldPosition() : FreePlaceAround(Player::S()->Position(), SpawnRadius(turn.Kind->Id));
    Enemy* enemy = Factory::S()->SpawnEnemy(turn.Kind->Id, where, plan.HpBounus, plan.DmgBounus);
    if (!enemy) return;
    if (turn.Kind->Rarity == MonsterRarity::Elite) {
        hasElite = true;
        elite = Paused.Take();
    }
    if (isBoss) On::SpawnBoss.Post(*enemy);
    else On::SpawnEnemy.Post(*enemy);
}

COMPONENT(WaveSpawner)
