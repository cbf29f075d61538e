#include "modes/holidays/LevelSpawner.h"

#include "framework/Events.h"
#include "framework/TimingTag.h"

void LevelSpawner::OnWake() {
    Listen(On::RunGame, &LevelSpawner::StartSpawning);
    Listen(On::ClearWave, &LevelSpawner::StopSpawning);
    Listen(On::WinGame, &LevelSpawner::StopSpawning);
}

void LevelSpawner::StartSpawning() {
    StopSpawning();
    Run(spawning, SpawnDuringLevel(), TimingTag::Enemy, Segment::Slow);
}
