#include "content/Pass.h"

int FindLastReachedStep(const CountedPassTable& pass, int64_t remaining) {
    int lastReached = -1;
    for (auto& step : pass) {
        remaining -= step.Need;
        if (remaining < 0) break;
        lastReached++;
    }
    return lastReached;
}
