#pragma once
#include "engine/device/Task.h"
#include "framework/Signal.h"

// Determines when to request an ad again after a failure. The delay grows with each attempt up to a limit: 2, 4, 8, 8,
// … seconds of game time if `baseValue` is 2 and `maxRetryAttempt` is 3.
class ExponentialCooldown {
public:
    ExponentialCooldown(int maxRetryAttempt, int baseValue) : maxRetryAttempt(maxRetryAttempt), baseValue(baseValue) {}

    Signal<> OnRequest;  // raised when the delay has ended

    // Starts a delay, unless one is already running.
    void Request();
    // Resets the next delay to the shortest one. A running delay continues.
    void MarkSuccess() { retryAttempt = 0; }

private:
    Task<> RequestAfterDelay(double seconds);

    int maxRetryAttempt, baseValue;
    int retryAttempt = 0;
    bool isWaiting = false;
};
