#include "engine/FramePacer.h"

#include <algorithm>

#include "engine/base/Time.h"

namespace {
constexpr double mostMadeUp = .1;  // seconds; a slow machine skips any longer delay
constexpr double mostUnseen = .06;
constexpr double longestStep = 5;
}  // namespace

double FramePacer::ScheduleNextStep(double now) {
    if (hasDrawnFrame) lastFrameAt = now;
    bool isFirst = due == 0;
    wasSuspended = !isFirst && now > due + longestStep;
    due = std::max(due, now - mostMadeUp);
    double early = std::max(0., due - now);
    due += Time::Step;
    return early;
}

bool FramePacer::ShouldDrawFrame(double now) {
    hasDrawnFrame = now < due || now >= lastFrameAt + mostUnseen;
    return hasDrawnFrame;
}
