#include "content/Pass.h"

int GetReachedStep(const CountedPassTable& pass, int64_t counter) {
    int reached = -1;
    for (auto& step : pass) {
        counter -= step.Need;
        if (counter < 0) break;
        reached++;
    }
    return reached;
}
