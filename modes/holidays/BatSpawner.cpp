#include "battle/enemies/kinds/passing/FlockOfBats.h"
#include "battle/fighters/Player.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "modes/holidays/LevelSpawner.h"
#include "save/Tuning.h"

namespace {
// Sends flocks of bats towards the hero at regular intervals.
class BatSpawner : public LevelSpawner {
public:
    const Template* flockBatPrefab = nullptr;
    FIELDS(flockBatPrefab)

private:
    Routine SpawnDuringLevel() override {
        co_await Seconds(Tuning().Halloween_BatSpawnDelay);
        for (;;) {
            SendFlock();
            co_await Seconds(Tuning().Halloween_BatSpawnCooldown);
        }
    }

    void SendFlock() {
        Direction direction = Direction::FromDegrees(MathExtension::Random(0.f, 360.f));
        Vec offset = direction * MathExtension::Random(Tuning().RadiusSpawnEnemy);
        auto& flock = *Pool::Spawn<FlockOfBats>(*flockBatPrefab, World::GetScene());
        flock.Owner().SetWorldPosition(Player::S()->Position() + offset);
        flock.SetMove(Direction(-offset));
    }
};
COMPONENT(BatSpawner)
}  // namespace
