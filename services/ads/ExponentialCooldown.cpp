#include "services/ads/ExponentialCooldown.h"

void ExponentialCooldown::Request() {
    if (std::exchange(isWaiting, true)) return;
    retryAttempt++;
    Wait(std::trunc(std::pow(baseValue, std::min(maxRetryAttempt, retryAttempt))));
}

Task<> ExponentialCooldown::Wait(double seconds) {
    co_await Delay(seconds);
    isWaiting = false;
    OnRequest.Raise();
}
