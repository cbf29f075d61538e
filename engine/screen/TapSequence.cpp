#include "engine/screen/TapSequence.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"

void TapSequence::AddTap(bool hasClickedButton, bool hasTapPaid) {
    double now = Time::NowIncludingPauses();
    if (!IsOngoing()) *this = {};
    if (hasClickedButton || count == 0) knownUntil = now;
    lastTap = now;
    count++;
    hasPaid |= hasTapPaid;
}

void TapSequence::ExtendIfOngoingAt(double time) {
    const bool wasOngoing = time < lastTap + Reaction::TapPause;
    if (wasOngoing) lastTap = Time::NowIncludingPauses();
}

bool TapSequence::IsDeliberateTap(double buttonNoticedSince, bool buttonHasPrice) const {
    const bool isButtonKnown = buttonNoticedSince <= knownUntil;
    if (!IsOngoing() || isButtonKnown) return true;
    bool isTappingRapidly = count >= 2;
    if (isTappingRapidly && (buttonHasPrice || hasPaid)) return false;
    double reactionTime = isTappingRapidly ? Reaction::RapidTapReactionTime : Reaction::TapReactionTime;
    return Time::NowIncludingPauses() >= buttonNoticedSince + reactionTime;
}

bool TapSequence::IsOngoing() const { return count > 0 && Time::NowIncludingPauses() < lastTap + Reaction::TapPause; }
