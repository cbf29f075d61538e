#include "engine/screen/Taps.h"

#include "engine/base/Time.h"

namespace {
struct Spot {
    Point At;
    double Began, Last;
};
std::vector<Spot> spots;  // where taps go on
double lastTap = -Taps::Rest;

void ForgetRested() {
    bool isNewThought = Time::Real() >= lastTap + Taps::Rest;
    std::erase_if(spots, [&](const Spot& spot) { return isNewThought || Time::Real() >= spot.Last + Taps::Turn; });
}

auto FindSpot(Point at) {
    ForgetRested();
    return std::ranges::find_if(spots, [at](const Spot& spot) { return Distance(spot.At, at) <= Taps::Stray; });
}
}  // namespace

void Taps::Note(Point at) {
    auto same = FindSpot(at);
    lastTap = Time::Real();
    if (same == spots.end()) spots.push_back({at, lastTap, lastTap});
    else *same = {at, same->Began, lastTap};
}

double Taps::BeganAt(Point at) {
    constexpr double onItsWay = .2;
    auto same = FindSpot(at);
    return same == spots.end() ? Time::Real() : same->Began - onItsWay;
}
