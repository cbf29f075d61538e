#include "battle/enemies/kinds/passing/FlockOfBats.h"
#include "battle/fighters/Player.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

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
