#include "engine/screen/Taps.h"

#include "engine/base/Time.h"

namespace {
constexpr double HammererHoldsBack = .67;

struct Spot {
    Point At;
    double Knows;  // the last press there, or the first tap: what he has seen only since then is new
    double Last;   // the last tap that says he goes on
    int Count = 0;
    bool HasPaid = false;
};
std::vector<Spot> spots;  // where taps go on

void ForgetOld() {
    std::erase_if(spots, [](const Spot& spot) { return Time::Real() >= spot.Last + Taps::Rest; });
}

std::vector<Spot>::iterator FindSpot(Point at) {
    ForgetOld();
    return std::ranges::find_if(spots, [at](const Spot& spot) { return Distance(spot.At, at) <= Taps::Stray; });
}
}  // namespace

void Taps::Note(Point at, double down, bool hasPressed, bool hasPaid) {
    double now = Time::Real();
    bool hasRested = now >= down + Rest;
    if (hasRested && !hasPressed) return;
    for (Spot& spot : spots)
        if (!hasPressed && down < spot.Last + Rest) spot.Last = now;
    auto spot = FindSpot(at);
    if (spot == spots.end()) spot = spots.insert(spot, {at, now, now});
    if (hasPressed) spot->Knows = now;
    spot->At = at;
    spot->Last = now;
    spot->Count++;
    spot->HasPaid |= hasPaid;
}

bool Taps::Mean(Point at, double seenSince, bool isPaid) {
    auto spot = FindSpot(at);
    if (spot == spots.end() || seenSince <= spot->Knows) return true;
    bool isHammering = spot->Count >= 2;
    if (isHammering && (isPaid || spot->HasPaid)) return false;
    return Time::Real() >= seenSince + (isHammering ? HammererHoldsBack : HoldsBack);
}

bool Taps::GoOnAt(const Rect& area) {
    ForgetOld();
    return std::ranges::any_of(spots, [&area](const Spot& spot) { return area.Inset(-Stray).Has(spot.At); });
}
