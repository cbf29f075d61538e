#include "modes/shared/BattleClock.h"

#include "battle/fight/BattleRules.h"
#include "engine/base/Time.h"

COMPONENT(BattleClock)

void BattleClock::SetSecondsLeft(int seconds) {
    secondsLeft = std::max(0, seconds);
    stepsInSecond = 0;
    running = ended = false;
}

void BattleClock::Start(int seconds) {
    SetSecondsLeft(seconds);
    running = true;
    Tick();
}

void BattleClock::Update() {
    if (!running || BattleRules::IsPaused()) return;
    if (++stepsInSecond < Time::StepsPerSecond) return;
    stepsInSecond = 0;
    secondsLeft--;
    Tick();
}

void BattleClock::Tick() {
    OnTick(secondsLeft);
    if (secondsLeft > 0 || !running) return;
    running = false;
    ended = true;
    OnEnd();
}
