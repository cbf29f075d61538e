#include "battle/enemies/EnemyDieData.h"
#include "battle/fight/Factory.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"

namespace {
// Sends the reindeer across the map while a level lasts, again and again until it is killed.
class ReindeerSpawner : public Component {
public:
    int reindeerId = 45;
    FIELDS(reindeerId)

private:
    void OnWake() override {
        Listen(On::RunGame, &ReindeerSpawner::OnRunGame);
        Listen(On::ClearWave, &ReindeerSpawner::Stop);
        Listen(On::WinGame, &ReindeerSpawner::Stop);
        Listen(On::DieEnemy, &ReindeerSpawner::OnDieEnemy);
    }

    void OnRunGame() {
        Stop();
        spawning = Run(Spawning(), TimingTag::Enemy, Segment::Slow);
    }
    void Stop() { spawning.Kill(); }
    void OnDieEnemy(const EnemyDieData& death) { died |= death.Id == reindeerId && !death.Escaped; }

    // The next one waits until the last is back in the pool: so it is the same one, with its wounds.
    Routine Spawning() {
        co_await Seconds(Tuning().Christmas_ReindeerSpawnDelay);
        while (!died) {
            if (!reindeer) reindeer = Factory::S()->SpawnEnemy(reindeerId, {});
            co_await Seconds(Tuning().Christmas_ReindeerSpawnCooldown);
        }
    }

    Ref<Enemy> reindeer;
    bool died = false;
    RoutineHandle spawning;
};
COMPONENT(ReindeerSpawner)
}  // namespace
