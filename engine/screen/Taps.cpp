#include "engine/screen/Taps.h"

#include "engine/base/Time.h"
#include "engine/screen/IsWithin.h"
#include "engine/world/World.h"

namespace {
struct Spot {
    Point At;
    double Last;
    Ref<Object> What;  // by the last tap
    double Since;      // from when on
    bool HasPressed, HasPaid;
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

void Taps::Note(Point at, Object* what, bool isPaid) {
    double now = Time::Real();
    auto spot = FindSpot(at);
    if (spot == spots.end()) spot = spots.insert(spot, {.What = what, .Since = now});
    if (spot->What.Get() != what) spot->Since = now;
    spot->At = at;
    spot->Last = now;
    spot->What = what;
    spot->HasPressed |= what != nullptr;
    spot->HasPaid |= isPaid;
}

bool Taps::Mean(Point at, Object& what, bool isPaid) {
    auto spot = FindSpot(at);
    if (spot == spots.end() || (spot->What && IsWithin(&what, *spot->What))) return true;
    bool mayInsist = isPaid ? !spot->HasPressed : !spot->HasPaid;
    return mayInsist && Time::Real() >= spot->Since + Patience;
}
