#include "engine/screen/TapSequence.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"

void TapSequence::AddTap(bool hasPressed, bool hasTapPaid) {
    double now = Time::RealNow();
    if (!IsOngoing()) *this = {};
    if (hasPressed || count == 0) knownUntil = now;
    lastTap = now;
    count++;
    hasPaid |= hasTapPaid;
}

void TapSequence::AddTapElsewhere(double touchTime) {
    if (touchTime < lastTap + Reaction::TapPause) lastTap = Time::RealNow();
}

bool TapSequence::IsDeliberateTap(double visibleSince, bool isPaid) const {
    if (!IsOngoing() || visibleSince <= knownUntil) return true;
    bool isTappingRapidly = count >= 2;
    if (isTappingRapidly && (isPaid || hasPaid)) return false;
    double reactionTime = isTappingRapidly ? Reaction::RapidTapReactionTime : Reaction::TapReactionTime;
    return Time::RealNow() >= visibleSince + reactionTime;
}

bool TapSequence::IsOngoing() const { return count > 0 && Time::RealNow() < lastTap + Reaction::TapPause; }
