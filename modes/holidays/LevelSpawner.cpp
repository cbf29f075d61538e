#include "modes/holidays/LevelSpawner.h"

#include "framework/Events.h"
#include "framework/TimingTag.h"

void LevelSpawner::OnWake() {
    Listen(On::RunGame, &LevelSpawner::OnRunGame);
    Listen(On::ClearWave, &LevelSpawner::Stop);
    Listen(On::WinGame, &LevelSpawner::Stop);
}

void LevelSpawner::OnRunGame() {
    Stop();
    Run(spawning, Spawning(), TimingTag::Enemy, Segment::Slow);
}
