#include "engine/FramePacer.h"

#include <algorithm>

#include "engine/base/Time.h"

namespace {
constexpr double MaxDelay = .1;  // seconds; after longer delays, missed steps are skipped, so the game slows down
constexpr double MaxFrameInterval = .06;
constexpr double SuspendThreshold = 5;
}  // namespace

double FramePacer::ScheduleStepAndGetDelay(double now) {
    if (hasDrawnFrame) lastFrameAt = now;
    bool isFirst = nextStepAt == 0;
    wasSuspended = !isFirst && now > nextStepAt + SuspendThreshold;
    nextStepAt = std::max(nextStepAt, now - MaxDelay);
    double waitingTime = std::max(0., nextStepAt - now);
    nextStepAt += Time::Step;
    return waitingTime;
}

bool FramePacer::ShouldDrawFrame(double now) {
    hasDrawnFrame = now < nextStepAt || now >= lastFrameAt + MaxFrameInterval;
    return hasDrawnFrame;
}
