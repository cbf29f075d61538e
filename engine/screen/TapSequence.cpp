/*
 * Keeps the times of a tap series and judges by them whether the next tap is meant for a button.
 */
#include "engine/screen/TapSequence.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"

void TapSequence::AddTap(bool hasClickedButton, bool hasTapPaid) {
    double now = Time::RealTimeNow();
    // Also resets `hasPaid`, so a purchase affects only the series in which it was made.
    if (!IsOngoing()) *this = {};
    if (hasClickedButton || count == 0) knownUntil = now;
    lastTap = now;
    count++;
    hasPaid |= hasTapPaid;
}

void TapSequence::AddTapIfOngoingAt(double time) {
    const bool wasOngoing = time < lastTap + Reaction::TapPause;
    if (wasOngoing) lastTap = Time::RealTimeNow();
}

bool TapSequence::IsDeliberateTap(double timePlayerNoticedButton, bool wouldSpendCurrency) const {
    const bool isButtonKnown = timePlayerNoticedButton <= knownUntil;
    // If taps at 0.0 s and 0.3 s both clicked a button, one noticed at 0.2 s is accepted here,
    // while one noticed at 0.4 s has to pass the checks below.
    if (!IsOngoing() || isButtonKnown) return true;
    bool isTappingRapidly = count >= 2;
    if (isTappingRapidly && (wouldSpendCurrency || hasPaid)) return false;
    double reactionTime = isTappingRapidly ? Reaction::RapidTapReactionTime : Reaction::TapReactionTime;
    return Time::RealTimeNow() >= timePlayerNoticedButton + reactionTime;
}

bool TapSequence::IsOngoing() const { return count > 0 && Time::RealTimeNow() < lastTap + Reaction::TapPause; }
