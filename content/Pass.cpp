/*
 * Finds how far a total progress reaches in a pass by adding up the needs of its steps.
 */
#include "content/Pass.h"

int FindLastReachedStep(const CountedPassTable& pass, int64_t progress) {
    int lastReachedStep = -1;
    int64_t neededProgress = 0;
    for (const CountedStepEntity& step : pass) {
        // With the needs 10 and 20, the sums are 10 and 30, so a progress of 25 returns index 0.
        neededProgress += step.Need;
        if (progress < neededProgress) break;
        lastReachedStep++;
    }
    return lastReachedStep;
}
