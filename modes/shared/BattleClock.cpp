/*
 * Converts engine steps into seconds. Start(3) reports 3 at once, then 2, 1 and 0 after one full
 * second each, and then calls OnEnd.
 */
#include "modes/shared/BattleClock.h"

#include "battle/fight/BattleRules.h"
#include "engine/base/Time.h"

COMPONENT(BattleClock);

void BattleClock::SetSecondsLeft(int seconds) {
    // A negative number counts as 0, so Start() ends at once with it.
    secondsLeft = std::max(0, seconds);
    stepsInSecond = 0;
    running = false;
    ended = false;
}

void BattleClock::Start(int seconds) {
    SetSecondsLeft(seconds);
    running = true;
    Tick();
}

void BattleClock::Update() {
    if (!running || BattleRules::IsPaused()) return;
    stepsInSecond++;
    const bool hasSecondPassed = stepsInSecond >= Time::StepsPerSecond;
    if (!hasSecondPassed) return;
    stepsInSecond = 0;
    secondsLeft--;
    Tick();
}

void BattleClock::Tick() {
    OnTick(secondsLeft);
    const bool isTimeUp = running && secondsLeft <= 0;  // OnTick() may have stopped the clock
    if (!isTimeUp) return;
    // Both flags are set before OnEnd(), so that a callback can call Start() again without having
    // its new state overwritten.
    running = false;
    ended = true;
    OnEnd();
}
