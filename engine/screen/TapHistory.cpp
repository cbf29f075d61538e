#include "engine/screen/TapHistory.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"
#include "engine/screen/TapSequence.h"

namespace {
struct Spot {
    Point At;
    TapSequence Trail;
};
std::vector<Spot> spots;  // where taps go on

void ForgetOld() {
    std::erase_if(spots, [](const Spot& spot) { return !spot.Trail.IsOngoing(); });
}

std::vector<Spot>::iterator FindSpot(Point at) {
    ForgetOld();
    return std::ranges::find_if(spots,
                                [at](const Spot& spot) { return Distance(spot.At, at) <= TapHistory::MaxTapDistance; });
}
}  // namespace

void TapHistory::AddTap(Point position, double touchTime, bool hasPressed, bool hasPaid) {
    if (!hasPressed) {
        bool hasRested = Time::RealNow() >= touchTime + Reaction::TapPause;
        if (hasRested) return;
        for (Spot& spot : spots) spot.Trail.AddTapElsewhere(touchTime);
    }
    auto spot = FindSpot(position);
    if (spot == spots.end()) spot = spots.insert(spot, Spot());
    spot->At = position;
    spot->Trail.AddTap(hasPressed, hasPaid);
}

bool TapHistory::IsDeliberateTap(Point position, double visibleSince, bool isPaid) {
    auto spot = FindSpot(position);
    return spot == spots.end() || spot->Trail.IsDeliberateTap(visibleSince, isPaid);
}

bool TapHistory::IsTappingNear(const Rect& area) {
    ForgetOld();
    return std::ranges::any_of(spots,
                               [&area](const Spot& spot) { return area.Inset(-MaxTapDistance).Contains(spot.At); });
}
