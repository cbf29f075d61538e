#pragma once
#include "engine/device/Task.h"
#include "framework/Signal.h"

// Says when to ask for ads again. It waits longer with each attempt in a row: 2, 4, 8, 8 … seconds of game time for a
// base of 2 and at most 3 attempts.
class ExponentialCooldown {
public:
    ExponentialCooldown(int maxRetryAttempt, int baseValue) : maxRetryAttempt(maxRetryAttempt), baseValue(baseValue) {}

    Signal<> OnRequest;  // a wait is over

    // Begins a wait, unless one is under way.
    void Request();
    // The next wait is the shortest again; one that is under way goes on.
    void MarkSuccess() { retryAttempt = 0; }

private:
    Task<> Wait(double seconds);

    int maxRetryAttempt, baseValue;
    int retryAttempt = 0;
    bool isWaiting = false;
};
