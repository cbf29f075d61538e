#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/Factory.h"
#include "framework/Events.h"
#include "modes/holidays/LevelSpawner.h"
#include "save/Tuning.h"

namespace {
// Sends a reindeer across the map at regular intervals until the player kills it.
class ReindeerSpawner : public LevelSpawner {
public:
    int reindeerId = 45;
    FIELDS(reindeerId)

private:
    void OnWake() override {
        LevelSpawner::OnWake();
        Listen(On::DieEnemy, &ReindeerSpawner::OnDieEnemy);
    }

    void OnDieEnemy(const EnemyDieData& death) {
        const bool isReindeer = death.Id == reindeerId;
        if (isReindeer && death.WasKilled) wasReindeerKilled = true;
    }

    // Sends the reindeer across the map again and again until the player kills it. After an escape, the reindeer comes
    // back with its remaining health.
    Routine SpawnDuringLevel() override {
        co_await Seconds(Tuning().Christmas_ReindeerSpawnDelay);
        while (!wasReindeerKilled) {
            // The reindeer chooses its own position.
            if (!reindeer) reindeer = Factory::GetCurrent()->SpawnEnemy(reindeerId, Point());
            co_await Seconds(Tuning().Christmas_ReindeerSpawnCooldown);
        }
    }

    Ref<Enemy> reindeer;
    bool wasReindeerKilled = false;
};
COMPONENT(ReindeerSpawner);
}  // namespace
