#include "engine/screen/Taps.h"

#include "engine/base/Time.h"

namespace {
struct Spot {
    Point At;
    double Began, Last;
};
std::vector<Spot> spots;  // where taps go on

auto GoesOnAt(Point at) {
    return [at](const Spot& spot) {
        return Time::Real() < spot.Last + Taps::Rest && Distance(spot.At, at) <= Taps::Stray;
    };
}
}  // namespace

void Taps::Note(Point at) {
    std::erase_if(spots, [](const Spot& spot) { return Time::Real() >= spot.Last + Rest; });
    auto same = std::ranges::find_if(spots, GoesOnAt(at));
    if (same == spots.end()) spots.push_back({at, Time::Real(), Time::Real()});
    else *same = {at, same->Began, Time::Real()};
}

double Taps::BeganAt(Point at) {
    constexpr double onItsWay = .2;
    auto same = std::ranges::find_if(spots, GoesOnAt(at));
    return same == spots.end() ? Time::Real() : same->Began - onItsWay;
}
