#include "engine/Rhythm.h"

#include <algorithm>

#include "engine/base/Time.h"

namespace {
constexpr double mostMadeUp = .1;  // seconds: what a slow machine cannot do is left out
constexpr double mostUnseen = .06;
constexpr double longestStep = 5;
}  // namespace

double Rhythm::BeginStep(double now) {
    if (hasPicture) seenAt = now;
    bool isFirst = due == 0;
    hasSlept = !isFirst && now > due + longestStep;
    due = std::max(due, now - mostMadeUp);
    double early = std::max(0., due - now);
    due += Time::Step;
    return early;
}

bool Rhythm::HasPicture(double now) {
    hasPicture = now < due || now >= seenAt + mostUnseen;
    return hasPicture;
}
