#include "engine/screen/Taps.h"

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"

namespace {
struct Hammering {
    Point At;
    double Last;
    std::map<const Box*, double> Covered;  // what lay under something that was tapped, and when it last did
};
std::vector<Hammering> all;

bool GoesOnAt(const Hammering& one, Point at) {
    return Time::Real() < one.Last + Taps::Rest && Distance(one.At, at) <= Taps::Spot;
}

// What lies under anything there that a finger would stop at.
std::vector<const Box*> CoveredAt(Point at) {
    std::vector<SeenBox> seen = Screens::See();
    std::erase_if(seen, [](const SeenBox& one) { return one.Cut.IsEmpty() || !Screens::StopsFingers(*one.What); });
    std::vector<const Box*> covered;
    for (auto sheet = seen.begin(); sheet != seen.end(); sheet++) {
        if (!sheet->Cut.Has(at) || !sheet->Area().Has(sheet->Place.In(at))) continue;
        for (auto below = seen.begin(); below != sheet; below++)
            if (sheet->Covers(*below)) covered.push_back(below->What);
    }
    return covered;
}
}  // namespace

void Taps::Note(Point at) {
    std::erase_if(all, [](const Hammering& one) { return Time::Real() >= one.Last + Rest; });
    auto same = std::ranges::find_if(all, [at](const Hammering& one) { return GoesOnAt(one, at); });
    Hammering& hammering = same == all.end() ? all.emplace_back() : *same;
    hammering.At = at;
    hammering.Last = Time::Real();
    for (const Box* box : CoveredAt(at)) hammering.Covered[box] = Time::Real();
}

bool Taps::HaveLaidBare(const Box& box, Point at) {
    auto hammering = std::ranges::find_if(all, [at](const Hammering& one) { return GoesOnAt(one, at); });
    if (hammering == all.end()) return false;
    // A list may have made its rows anew meanwhile; what has opened since then was not there.
    for (const Object* o = &box.Owner(); o; o = o->Parent()) {
        const Box* part = o->Get<Box>();
        auto covered = hammering->Covered.find(part);
        if (covered != hammering->Covered.end() && part->ShownAt() <= covered->second) return true;
    }
    return false;
}
