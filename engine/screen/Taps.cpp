#include "engine/screen/Taps.h"

#include "engine/base/Time.h"

namespace {
struct Beginning {
    Point At;
    double When;
};
std::vector<Beginning> beginnings;  // of the taps on each spot
double last = 0;

const Beginning* Find(Point at) {
    auto near = [at](const Beginning& one) { return Distance(one.At, at) <= Taps::Spot; };
    auto found = std::ranges::find_if(beginnings, near);
    return found == beginnings.end() ? nullptr : &*found;
}
bool HaveRested() { return Time::Real() >= last + Taps::Rest; }
}  // namespace

void Taps::Note(Point at) {
    if (HaveRested()) beginnings.clear();
    if (!Find(at)) beginnings.push_back({at, Time::Real()});
    last = Time::Real();
}

double Taps::BeganAt(Point at) {
    const Beginning* one = HaveRested() ? nullptr : Find(at);
    return one ? one->When : Time::Real();
}
