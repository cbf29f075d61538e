#pragma once
#include "battle/enemies/EnemyDieData.h"
#include "content/battle/Enemy.h"
#include "content/battle/Zone.h"
#include "engine/world/Object.h"

// Sends the waves of one level: each while its time lasts and there is room for more of its enemies.
class WaveSpawner : public Component {
public:
    Object* posBoss = nullptr;  // where a level's boss appears
    FIELDS(posBoss)

    // Begins a level, and ends the one before.
    void Start(const LevelEntity& level);
    // Nobody comes any more.
    void Stop();
    // Whether one has appeared in this level.
    bool HasElite() const { return hasElite; }
    // Seconds since the level's clock began; it stays at 0 in levels without one.
    int Clock = 0;
    // Nobody comes meanwhile.
    HeldFlag Paused;

protected:
    void OnWake() override;

private:
    // One kind of enemy in a wave. Whoever falls makes room in all turns of his kind, whichever has sent him.
    struct Turn {
        const EnemyEntity* Kind;
        int Room;       // for its living ones
        int Taken = 0;  // of that
    };
    struct Wave {
        const WaveEntity* Plan;
        std::vector<Turn> Turns;
        std::vector<Ref<Enemy>> Sent;
        RoutineHandle Spawning;
    };
    Routine Spawning(int wave);
    bool IsBoss(const Turn& turn) const { return turn.Kind->Id == level->Mission.Boss; }
    // Of those whom the wave before has sent, each who still lives takes one place in this one.
    void MakeRoomForSurvivors(int wave);
    // A few at once, as far as there is room for them. A boss is never left to chance.
    void SpawnSome(Wave& wave);
    void Spawn(Wave& wave, Turn& turn);
    void OnDieEnemy(const EnemyDieData& death);
    void OnStartNuclear() { blast = Paused.Acquire(); }
    void OnStopNuclear() {
        blast.Release();
        elite.Release();
    }

    const LevelEntity* level = nullptr;
    std::vector<Wave> waves;
    bool hasElite = false;
    Hold elite;  // once one has appeared, nobody else comes in this level, unless a great blast makes room
    Hold blast;
};
