#include "battle/campaign/WaveSpawner.h"

#include "battle/fight/Factory.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Player.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
constexpr int thief = 10;
constexpr int triesAtOnce = 3;      // each brings one enemy, if his kind has room
constexpr Vec beforeTheHero{0, 5};  // where a boss appears

float SpawnRadius(int id) {
    return MathExtension::Random(id == thief ? Tuning().RadiusSpawnEnemyThef : Tuning().RadiusSpawnEnemy);
}
}  // namespace

void WaveSpawner::OnWake() {
    Listen(On::KillEnemy, &WaveSpawner::OnKillEnemy);
    Listen(On::StartNuclear, &WaveSpawner::OnStartNuclear);
    Listen(On::StopNuclear, &WaveSpawner::OnStopNuclear);
}

void WaveSpawner::Start(const LevelEntity& next) {
    Stop();
    level = &next;
    posBoss->SetWorldPosition(Player::S()->Position() + beforeTheHero);
    for (const WaveEntity& plan : next.Wave) {
        Wave wave{&plan, {}, {}};
        for (size_t i = 0; i < plan.IdEnemy.size(); i++)
            if (auto* kind = Base::Enemy.Find(plan.IdEnemy[i]))
                wave.Turns.push_back({kind, plan.MaxAmount[i < plan.MaxAmount.size() ? i : 0], 0});
        waves.push_back(std::move(wave));
    }
    for (int i = 0; i < int(waves.size()); i++) waves[i].Spawning = Run(Spawning(i), TimingTag::Zone);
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

    // Those of the wave before that are still there take room in this one.
    if (index > 0)
        for (Turn& turn : waves[index].Turns)
            turn.Taken =
                int(std::ranges::count_if(Factory::S()->Living(), [&](Enemy* e) { return e->Entity == turn.Kind; }));

    bool isBossLevel = level->Mission.Type == MissionType::KillBoss;
    while (Clock <= until) {
        if (!Paused && Clock >= from) {
            auto& turns = waves[index].Turns;
            for (Turn& turn : turns)  // a boss is never left to chance
                if (turn.Kind->Id == level->Mission.Boss) Spawn(plan, turn);
            for (int i = 0; i < triesAtOnce && !turns.empty(); i++) {
                Turn& turn = turns[MathExtension::RandomIndex(turns)];
                if (turn.Kind->Id != level->Mission.Boss) Spawn(plan, turn);
            }
            if (isBossLevel) co_return;
            co_await Seconds(plan.IntervalSpawn);
        }
        co_await NextStep();
    }
}

void WaveSpawner::Spawn(const WaveEntity& plan, Turn& turn) {
    if (turn.Taken >= turn.Room) return;
    bool isBoss = turn.Kind->Id == level->Mission.Boss;
    Point where =
        isBoss ? posBoss->WorldPosition() : FreePlaceAround(Player::S()->Position(), SpawnRadius(turn.Kind->Id));
    Enemy* enemy = Factory::S()->SpawnEnemy(turn.Kind->Id, where, plan.HpBounus, plan.DmgBounus);
    if (!enemy) return;
    turn.Taken += turn.Kind->Capacity;
    if (turn.Kind->Rarity == MonsterRarity::Elite) {
        hasElite = true;
        elite = Paused.Take();
    }
    if (isBoss) On::SpawnBoss.Post(*enemy);
    else On::SpawnEnemy.Post(*enemy);
}

void WaveSpawner::OnKillEnemy(const EnemyDieData& death) {
    for (Wave& wave : waves)
        for (Turn& turn : wave.Turns)
            if (turn.Kind->Id == death.Id) turn.Taken = std::max(0, turn.Taken - turn.Kind->Capacity);
}

COMPONENT(WaveSpawner)
