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
}  // namespace

void TapHistory::AddTap(Point position, double touchTime, bool hasClickedButton, bool hasMadePurchase) {
    if (!hasClickedButton) {
        const bool wasLongTouch = Time::NowIncludingPauses() >= touchTime + Reaction::TapPause;
        if (wasLongTouch) return;
        for (TappedPosition& tapped : tappedPositions) tapped.Taps.AddTapElsewhere(touchTime);
    }
    TappedPosition& tapped = FindOrAddNear(position);
    tapped.Position = position;
    tapped.Taps.AddTap(hasClickedButton, hasMadePurchase);
}

bool TapHistory::IsDeliberateTap(Point position, double buttonVisibleSince, bool buttonHasPrice) {
    const TappedPosition* tapped = FindNear(position);
    const bool isFirstTap = !tapped;
    return isFirstTap || tapped->Taps.IsDeliberateTap(buttonVisibleSince, buttonHasPrice);
}

bool TapHistory::IsPlayerTappingNear(const Rect& area) {
    RemoveEndedSequences();
    Rect extendedArea = area.Inset(-MaxTapDistance);
    return std::ranges::any_of(tappedPositions, [&extendedArea](const TappedPosition& tapped) {
        return extendedArea.Contains(tapped.Position);
    });
}
