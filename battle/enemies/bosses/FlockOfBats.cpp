#include "battle/enemies/bosses/FlockOfBats.h"

#include "battle/enemies/kinds/EnemyBat.h"
#include "battle/fighters/Player.h"
#include "engine/view/Camera.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

COMPONENT(FlockOfBats)

namespace {
// Flies on, whoever is in its way.
class FlyingBat : public EnemyBat {
public:
    void SetMove(Direction towards) {
        way = towards;
        isOnScreen = false;
    }

protected:
    void Decide() override {
        WalkTo(Position() + way);
        SetStatus(HumanStatus::Move);
        bool seen = Camera::S()->Seen().Has(Position());
        if (isOnScreen && !seen) return Leave();
        isOnScreen |= seen;
    }

private:
    Vec way;
    bool isOnScreen = false;  // since it has set out
};
COMPONENT(FlyingBat, EnemyBat)

// Sends a flock at the hero again and again while a level lasts.
class BatSpawner : public Component {
public:
    const Template* flockBatPrefab = nullptr;
    FIELDS(flockBatPrefab)

protected:
    void OnWake() override {
        Listen(On::RunGame, &BatSpawner::OnRunGame);
        Listen(On::ClearWave, &BatSpawner::Stop);
        Listen(On::WinGame, &BatSpawner::Stop);
    }

private:
    void OnRunGame() { spawning = Run(Spawning(), TimingTag::Enemy); }
    void Stop() { spawning.Kill(); }
    Routine Spawning() {
        const GameConfig& t = Tuning();
        for (float wait = t.Halloween_BatSpawnDelay;; wait = t.Halloween_BatSpawnCooldown) {
            co_await Seconds(wait);
            Vec off =
                Direction::FromDegrees(MathExtension::Random(0.f, 360.f)) * MathExtension::Random(t.RadiusSpawnEnemy);
            auto& flock = *Pool::Spawn<FlockOfBats>(*flockBatPrefab, World::Scene());
            flock.Owner().SetWorldPosition(Player::S()->Position() + off);
            flock.SetMove(Direction(-off));
        }
    }
    RoutineHandle spawning;
};
COMPONENT(BatSpawner)
}  // namespace

void FlockOfBats::SetMove(Direction way, float hp, float damage) {
    for (int i = 0; i < batNumber; i++) {
        auto& bat = *Pool::Spawn<FlyingBat>(*enemyBatPrefab, World::Scene());
        bat.Entity = &Base::Enemy[enemyId];
        bat.Owner().SetWorldPosition(Owner().WorldPosition() + WorldChance().InCircle() * circleRadius);
        bat.Set();
        bat.SpeedMove.Base = moveSpeed;
        if (hp > 0) bat.MaxHp = bat.Hp = hp;
        if (damage > 0) bat.Dmg.Base = bat.BodyDamage = damage;
        bat.SetMove(way);
    }
    Pool::GiveBack(Owner());
}
