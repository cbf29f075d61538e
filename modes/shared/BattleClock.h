#pragma once
#include "engine/world/Callback.h"
#include "engine/world/Object.h"

// Counts the seconds of a battle down: N, N-1 … 1, and 0 together with the end. It stands while the battle does.
class BattleClock : public Component {
public:
    Callback<int> OnTick;  // the seconds that are left, the first inside Start
    Callback<> OnEnd;

    // Shows that many seconds, without running yet.
    void Set(int seconds);
    // Runs from that many seconds; with 0 it ends inside the call.
    void Start(int seconds);
    // It stays where it is, and nobody is told of an end.
    void Stop() { running = false; }

    int GetSecondsLeft() const { return secondsLeft; }
    bool IsRunning() const { return running; }
    // It has run down to 0 by itself.
    bool HasEnded() const { return ended; }

protected:
    void Update() override;

private:
    void Tick();

    int secondsLeft = 0;
    int stepsInSecond = 0;  // of the second that is on
    bool running = false, ended = false;
};
