#include "engine/screen/Taps.h"

#include <limits>

#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Sight.h"
#include "engine/screen/Touch.h"

namespace {
constexpr double Never = std::numeric_limits<double>::infinity();

struct Spot {
    Point At;
    std::vector<Ref<Object>> Known;  // what has stood there at all taps, and what the last one has pressed
    double Last;                     // the last tap that says he hammers on
    double WantsGift, WantsPrice;    // from when on he insists on what has come up
};
std::vector<Spot> spots;  // where taps go on

void ForgetOld() {
    std::erase_if(spots, [](const Spot& spot) { return Time::Real() >= spot.Last + Taps::Rest; });
}

std::vector<Spot>::iterator FindSpot(Point at) {
    ForgetOld();
    return std::ranges::find_if(spots, [at](const Spot& spot) { return Distance(spot.At, at) <= Taps::Stray; });
}

// What takes something, has been shown for a glance, and can be reached by a finger that strays from there.
std::vector<Object*> StandingAt(Point at) {
    std::vector<Object*> standing;
    for (const SeenBox& seen : Screens::See()) {
        Object& owner = seen.What->Owner();
        auto* button = owner.Get<Touchable>();
        bool isNear = button && button->IsTaking() && seen.Bounds().Inset(-2 * Taps::Stray).Has(at);
        bool isSeen = isNear && Time::Real() >= seen.What->ShownAt() + Sight::Glance;
        if (isSeen && !Screens::IsCovered(owner)) standing.push_back(&owner);
    }
    return standing;
}
}  // namespace

void Taps::Note(Point at, double began, Object* pressed, bool isPaid) {
    double now = Time::Real();
    for (Spot& spot : spots)
        if (!pressed && began < spot.Last + Rest) spot.Last = now;
    std::vector<Object*> standing = StandingAt(at);
    auto spot = FindSpot(at);
    if (spot == spots.end())
        spot = spots.insert(spot, {at, {standing.begin(), standing.end()}, now, now + Patience, now + Patience});
    std::erase_if(spot->Known, [&standing](Object* known) { return !std::ranges::count(standing, known); });
    spot->At = at;
    spot->Last = now;
    if (!pressed) return;
    spot->Known.push_back(pressed);
    spot->WantsGift = isPaid ? Never : std::max(spot->WantsGift, now + Patience);
    spot->WantsPrice = Never;
}

bool Taps::Mean(Point at, Object& what, bool isPaid) {
    auto spot = FindSpot(at);
    if (spot == spots.end() || std::ranges::count(spot->Known, &what, &Ref<Object>::Get)) return true;
    return Time::Real() >= (isPaid ? spot->WantsPrice : spot->WantsGift);
}

bool Taps::GoOnAt(const Rect& area) {
    ForgetOld();
    return std::ranges::any_of(spots, [&area](const Spot& spot) { return area.Inset(-Stray).Has(spot.At); });
}
