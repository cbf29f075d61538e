/*
 * Sorts taps into trails by where they land, and lets the trail near a position decide whether the
 * next tap there is meant.
 */
#include "engine/screen/Taps.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"
#include "engine/screen/TapTrail.h"

namespace {
struct Spot {
    Point At;
    TapTrail Trail;
};
std::vector<Spot> spots;  // where taps go on

void ForgetOld() {
    std::erase_if(spots, [](const Spot& spot) { return !spot.Trail.GoesOn(); });
}

std::vector<Spot>::iterator FindSpot(Point at) {
    ForgetOld();
    return std::ranges::find_if(spots, [at](const Spot& spot) { return Distance(spot.At, at) <= Taps::Stray; });
}
}  // namespace

void Taps::Note(Point at, double down, bool hasPressed, bool hasPaid) {
    if (!hasPressed) {
        bool hasRested = Time::Real() >= down + Reaction::Rest;
        if (hasRested) return;
        // Comes before FindSpot(), which erases the trails that have ended by now.
        for (Spot& spot : spots) spot.Trail.NoteElsewhere(down);
    }
    auto spot = FindSpot(at);
    if (spot == spots.end()) spot = spots.insert(spot, Spot());
    spot->At = at;
    spot->Trail.Note(hasPressed, hasPaid);
}

bool Taps::Mean(Point at, double seenSince, bool isPaid) {
    auto spot = FindSpot(at);
    // Without a trail nearby, no earlier tap could have led the finger here, so the tap counts as
    // meant.
    return spot == spots.end() || spot->Trail.Means(seenSince, isPaid);
}

bool Taps::GoOnAt(const Rect& area) {
    ForgetOld();
    // The negative inset widens the area by Stray, so taps just beside it count too.
    return std::ranges::any_of(spots, [&area](const Spot& spot) { return area.Inset(-Stray).Has(spot.At); });
}
