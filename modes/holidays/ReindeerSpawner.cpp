#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/Factory.h"
#include "framework/Events.h"
#include "modes/holidays/LevelSpawner.h"
#include "save/Tuning.h"

namespace {
// Sends the reindeer across the map, again and again until it is killed.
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
        if (death.Id == reindeerId && death.WasKilled) died = true;
    }

    // The next one waits until the last is back in the pool: so it is the same one, with its wounds.
    Routine SpawnDuringLevel() override {
        co_await Seconds(Tuning().Christmas_ReindeerSpawnDelay);
        while (!died) {
            if (!reindeer) reindeer = Factory::S()->SpawnEnemy(reindeerId, {});
            co_await Seconds(Tuning().Christmas_ReindeerSpawnCooldown);
        }
    }

    Ref<Enemy> reindeer;
    bool died = false;
};
COMPONENT(ReindeerSpawner)
}  // namespace
