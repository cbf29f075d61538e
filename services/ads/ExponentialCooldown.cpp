/*
 * Merges failures into one delayed OnRequest at a time: calls during a delay are dropped and do
 * not lengthen it.
 */
#include "services/ads/ExponentialCooldown.h"

void ExponentialCooldown::Request() {
    if (isWaiting) return;
    isWaiting = true;
    retryAttempt++;
    const int exponent = std::min(maxRetryAttempt, retryAttempt);
    const double delay = std::trunc(std::pow(baseValue, exponent));
    RequestAfterDelay(delay);
}

Task<> ExponentialCooldown::RequestAfterDelay(double seconds) {
    co_await Delay(seconds);
    // Cleared before the event, so that a handler can start the next delay.
    isWaiting = false;
    OnRequest.Raise();
}
