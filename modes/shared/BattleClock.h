#pragma once
#include "engine/world/Callback.h"
#include "engine/world/Object.h"

// Counts down the seconds of a battle. Pauses together with the battle.
class BattleClock : public Component {
public:
    Callback<int> OnTick;  // called every second with the remaining seconds, for the first time inside Start()
    Callback<> OnEnd;

    // Sets the remaining seconds without starting the clock.
    void SetSecondsLeft(int seconds);
    // Starts the countdown. Calls OnEnd at once if `seconds` is 0.
    void Start(int seconds);
    // Starts the countdown with the seconds from SetSecondsLeft().
    void Start() { Start(secondsLeft); }
    // Stops the clock without calling OnEnd.
    void Stop() { running = false; }

    int GetSecondsLeft() const { return secondsLeft; }
    bool IsRunning() const { return running; }
    // Whether the countdown has reached 0.
    bool HasEnded() const { return ended; }

protected:
    void Update() override;

private:
    void Tick();

    int secondsLeft = 0;
    int stepsInSecond = 0;  // steps since the last tick
    bool running = false, ended = false;
};
