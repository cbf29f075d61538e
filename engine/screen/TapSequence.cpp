#include "engine/screen/TapSequence.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"

void TapSequence::AddTap(bool hasPressed, bool paid) {
    double now = Time::RealNow();
    if (!IsOngoing()) *this = {};
    if (hasPressed || count == 0) knows = now;
    last = now;
    count++;
    hasPaid |= paid;
}

void TapSequence::AddTapElsewhere(double touchTime) {
    if (touchTime < last + Reaction::TapPause) last = Time::RealNow();
}

bool TapSequence::IsDeliberateTap(double visibleSince, bool isPaid) const {
    if (!IsOngoing() || visibleSince <= knows) return true;
    bool isHammering = count >= 2;
    if (isHammering && (isPaid || hasPaid)) return false;
    return Time::RealNow() >= visibleSince + (isHammering ? Reaction::RapidTapReactionTime : Reaction::TapReactionTime);
}

bool TapSequence::IsOngoing() const { return count > 0 && Time::RealNow() < last + Reaction::TapPause; }
