#include "modes/shared/BattleClock.h"

#include "battle/fight/BattleRules.h"
#include "engine/base/Time.h"

COMPONENT(BattleClock)

void BattleClock::Set(int seconds) {
    left = std::max(0, seconds);
    steps = 0;
    running = ended = false;
}

void BattleClock::Start(int seconds) {
    Set(seconds);
    running = true;
    Tick();
}

void BattleClock::Update() {
    if (!running || BattleRules::StandsStill()) return;
    if (++steps < Time::StepsPerSecond) return;
    steps = 0;
    left--;
    Tick();
}

void BattleClock::Tick() {
    Ticked(left);
    if (left > 0 || !running) return;
    running = false;
    ended = true;
    Ended();
}
