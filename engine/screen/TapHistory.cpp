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

void TapHistory::AddTap(const FinishedTap& tap) {
    if (!tap.HasClickedButton) {
        const bool isRapidTap = Time::NowIncludingPauses() < tap.StartTime + Reaction::TapPause;
        if (!isRapidTap) return;
        for (auto& [position, taps] : tappedPositions) taps.ContinueDuringTap(tap.StartTime);
    }
    auto& [position, taps] = FindOrAddNear(tap.Position);
    position = tap.Position;
    taps.AddTap(tap.HasClickedButton, tap.HasMadePurchase);
}

bool TapHistory::IsDeliberateTap(Point position, double buttonNoticedSince, bool buttonHasPrice) {
    const TappedPosition* tapped = FindNear(position);
    const bool isFirstTap = !tapped;
    return isFirstTap || tapped->Taps.IsDeliberateTap(buttonNoticedSince, buttonHasPrice);
}

bool TapHistory::IsPlayerTappingNear(const Rect& area) {
    RemoveEndedSequences();
    Rect extendedArea = area.Expanded(MaxTapDistance);
    return std::ranges::any_of(tappedPositions, [&extendedArea](const TappedPosition& tapped) {
        return extendedArea.Contains(tapped.Position);
    });
}
