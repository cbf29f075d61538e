#include "engine/screen/Taps.h"

#include "engine/base/Time.h"
#include "engine/screen/IsWithin.h"
#include "engine/world/World.h"

namespace {
struct Spot {
    Point At;
    double Last;
    Ref<Object> What;   // that he means: what was pressed last, or any in the panel in which he has missed it
    Ref<Object> Early;  // for which all taps there have come too soon
    double Since;       // from when on taps there have been in vain
    bool HasPaid;
};
std::vector<Spot> spots;  // where taps go on
Ref<Object> scene;        // in which they do: another one is another thought

std::vector<Spot>::iterator FindSpot(Point at) {
    if (scene.Get() != &World::Scene()) spots.clear();
    scene = &World::Scene();
    std::erase_if(spots, [](const Spot& spot) { return Time::Real() >= spot.Last + Taps::Rest; });
    return std::ranges::find_if(spots, [at](const Spot& spot) { return Distance(spot.At, at) <= Taps::Stray; });
}
}  // namespace

void Taps::Note(Point at, Object* what, bool isPressed, bool isPaid) {
    double now = Time::Real();
    auto spot = FindSpot(at);
    if (spot == spots.end()) spot = spots.insert(spot, {.Early = what, .Since = now});
    if (isPressed || spot->Early.Get() != what) spot->Early = nullptr;
    Object* means = isPressed ? what : nullptr;
    if (isPressed || spot->What) spot->Since = now;
    spot->At = at;
    spot->Last = now;
    spot->What = means;
    spot->HasPaid |= isPaid;
}

void Taps::NoteMiss(Point at, Object& panel) {
    auto spot = FindSpot(at);
    bool isThere = spot == spots.end() || (spot->What && IsWithin(spot->What, panel));
    Note(at, spot == spots.end() ? &panel : spot->What.Get(), isThere, false);
}

bool Taps::Mean(Point at, Object& what, bool isPaid) {
    auto spot = FindSpot(at);
    if (spot == spots.end() || (spot->What && IsWithin(&what, *spot->What))) return true;
    bool mayInsist = isPaid ? spot->Early.Get() == &what : !spot->HasPaid;
    return mayInsist && Time::Real() >= spot->Since + Patience;
}
