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

std::vector<TappedPosition>::iterator FindNear(Point position) {
    RemoveEndedSequences();
    return std::ranges::find_if(tappedPositions, [position](const TappedPosition& tapped) {
        return Distance(tapped.Position, position) <= TapHistory::MaxTapDistance;
    });
}
}  // namespace

void TapHistory::AddTap(Point position, double touchTime, bool hasClickedButton, bool hasMadePurchase) {
    if (!hasClickedButton) {
        bool wasLongTouch = Time::NowIncludingPauses() >= touchTime + Reaction::TapPause;
        if (wasLongTouch) return;
        for (TappedPosition& tapped : tappedPositions) tapped.Taps.AddTapElsewhere(touchTime);
    }
    auto tapped = FindNear(position);
    if (tapped == tappedPositions.end()) tapped = tappedPositions.insert(tapped, TappedPosition());
    tapped->Position = position;
    tapped->Taps.AddTap(hasClickedButton, hasMadePurchase);
}

bool TapHistory::IsDeliberateTap(Point position, double buttonVisibleSince, bool buttonHasPrice) {
    auto tapped = FindNear(position);
    return tapped == tappedPositions.end() || tapped->Taps.IsDeliberateTap(buttonVisibleSince, buttonHasPrice);
}

bool TapHistory::IsPlayerTappingNear(const Rect& area) {
    RemoveEndedSequences();
    Rect extendedArea = area.Inset(-MaxTapDistance);
    return std::ranges::any_of(tappedPositions, [&extendedArea](const TappedPosition& tapped) {
        return extendedArea.Contains(tapped.Position);
    });
}
