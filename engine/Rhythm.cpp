#include "engine/Rhythm.h"

#include <algorithm>

#include "engine/base/Time.h"

namespace {
constexpr double mostMadeUp = .1;  // seconds: what a slow machine cannot do is left out
constexpr double mostUnseen = .06;
}  // namespace

double Rhythm::BeginStep(double now) {
    if (hasPicture) seenAt = now;
    due = std::max(due, now - mostMadeUp);
    double early = std::max(0., due - now);
    due += Time::Step;
    return early;
}

bool Rhythm::HasPicture(double now) {
    hasPicture = now < due || now >= seenAt + mostUnseen;
    return hasPicture;
}
