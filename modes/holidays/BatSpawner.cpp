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
        while (true) {
            SendFlock();
            co_await Seconds(Tuning().Halloween_BatSpawnCooldown);
        }
    }

    void SendFlock() {
        const Direction directionFromHero = Direction::FromDegrees(MathExtension::Random(0.f, 360.f));
        const float distance = MathExtension::Random(Tuning().RadiusSpawnEnemy);
        const Vec offset = directionFromHero * distance;
        FlockOfBats& flock = *Pool::Spawn<FlockOfBats>(*flockBatPrefab, World::GetScene());
        flock.Owner().SetWorldPosition(GetPlayer()->Position() + offset);
        const Direction directionToHero(-offset);
        flock.SetMove(directionToHero);
    }
};
COMPONENT(BatSpawner);
}  // namespace
