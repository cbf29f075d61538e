/*
 * Judges whether a tap is meant for a button by the taps that came shortly before it near the same
 * position. Finished taps go through AddTap() into one shared list, which pairs a position with a
 * TapSequence, and the two queries read that list. They drop ended sequences first but do not
 * record the tap they are asked about.
 */
#include "engine/screen/TapHistory.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"
#include "engine/screen/TapSequence.h"

namespace {
struct TappedPosition {
    Point Position;
    TapSequence Taps;
};
std::vector<TappedPosition> tappedPositions;  // may contain sequences that have ended

void RemoveEndedSequences() {
    std::erase_if(tappedPositions, [](const TappedPosition& tapped) { return !tapped.Taps.IsOngoing(); });
}

// Returns the position with an ongoing tap sequence that is near `position`, or nullptr.
TappedPosition* FindNear(Point position) {
    // The search returns the first match, not the nearest, so an ended sequence left in the list
    // could hide an ongoing one. The returned pointer is valid only until the list changes.
    RemoveEndedSequences();
    const auto tapped = std::ranges::find_if(tappedPositions, [position](const TappedPosition& candidate) {
        return Distance(candidate.Position, position) <= TapHistory::MaxTapDistance;
    });
    return tapped == tappedPositions.end() ? nullptr : &*tapped;
}

TappedPosition& FindOrAddNear(Point position) {
    TappedPosition* tapped = FindNear(position);
    return tapped ? *tapped : tappedPositions.emplace_back();
}

// Extends all tap sequences that were ongoing at this time, because the player is still tapping.
void ExtendSequencesOngoingAt(double time) {
    for (TappedPosition& tapped : tappedPositions) tapped.Taps.AddTapIfOngoingAt(time);
}

void AddTapAtPosition(const TapHistory::FinishedTap& tap) {
    TappedPosition& tapped = FindOrAddNear(tap.Position);
    // The position follows the finger: taps at x = 0, 60 and 120 stay in one sequence, because
    // each is within 75 pixels of the one before.
    tapped.Position = tap.Position;
    tapped.Taps.AddTap(tap.HasClickedButton, tap.HasTriggeredPurchase);
}
}  // namespace

void TapHistory::AddTap(const FinishedTap& tap) {
    const bool isRapidTap = Time::RealTimeNow() < tap.StartTime + Reaction::TapPause;
    const bool isRapidTapBesideButtons = isRapidTap && !tap.HasClickedButton;
    // Has to come before AddTapAtPosition(), which removes ended sequences. A sequence that was
    // ongoing when the finger went down, but ran out during the tap, would be lost otherwise.
    if (isRapidTapBesideButtons) ExtendSequencesOngoingAt(tap.StartTime);
    if (isRapidTap || tap.HasClickedButton) AddTapAtPosition(tap);
}

bool TapHistory::IsDeliberateTap(Point position, double timePlayerNoticedButton, bool wouldSpendCurrency) {
    const TappedPosition* tapped = FindNear(position);
    const bool isFirstTap = !tapped;
    return isFirstTap || tapped->Taps.IsDeliberateTap(timePlayerNoticedButton, wouldSpendCurrency);
}

bool TapHistory::IsPlayerTappingNear(const Rect& area) {
    RemoveEndedSequences();
    Rect extendedArea = area.Expanded(MaxTapDistance);
    return std::ranges::any_of(tappedPositions, [&extendedArea](const TappedPosition& tapped) {
        return extendedArea.Contains(tapped.Position);
    });
}
