/*
 * Keeps the times of successive taps, to tell a meant press from one that hits something just come
 * into sight.
 */
#include "engine/screen/TapTrail.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"

void TapTrail::Note(bool hasPressed, bool paid) {
    double now = Time::Real();
    if (!GoesOn()) *this = {};
    if (hasPressed || count == 0) knows = now;
    last = now;
    count++;
    hasPaid |= paid;
}

void TapTrail::NoteElsewhere(double down) {
    // Compares with the time the finger went down, so a trail that ran out during the tap is still
    // prolonged.
    if (down < last + Reaction::Rest) last = Time::Real();
}

bool TapTrail::Means(double seenSince, bool isPaid) const {
    if (!GoesOn() || seenSince <= knows) return true;
    bool isHammering = count >= 2;
    if (isHammering && (isPaid || hasPaid)) return false;
    return Time::Real() >= seenSince + (isHammering ? Reaction::HammererHoldsBack : Reaction::HoldsBack);
}

bool TapTrail::GoesOn() const { return count > 0 && Time::Real() < last + Reaction::Rest; }
