#include "engine/screen/Sight.h"

#include "engine/base/Time.h"
#include "engine/screen/Reaction.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Touch.h"

namespace {
constexpr int StepsPerLook = 3;

// Something that a finger would have landed on. It may be gone by now, so it is only compared.
struct Trace {
    const Box* What;
    const Touchable* Holder;
    Space Place;
    Rect Cut;
    Vec Size;
    Point Stand;

    bool IsUnder(Point at) const { return Cut.Has(at) && Rect::Around({}, Size).Has(Place.In(at)); }
};
struct Look {
    double When;
    std::vector<Trace> Traces;  // the undermost first
};
std::deque<Look> looks;
Reasons awayFor;

std::map<const Object*, double> since;  // when what takes something, and is in sight now, has come into it

// What would have taken a finger on that pixel then.
const Touchable* HolderAt(const Look& look, Point at) {
    auto top = std::ranges::find_if(look.Traces.rbegin(), look.Traces.rend(),
                                    [at](const Trace& trace) { return trace.IsUnder(at); });
    return top == look.Traces.rend() ? nullptr : top->Holder;
}

// Whether it was in that place, and nothing else over that spot of it.
bool WasInPlace(const Look& look, const Box& box, const Touchable* holder, Point spot) {
    auto own = std::ranges::find(look.Traces, &box, &Trace::What);
    if (own == look.Traces.end() || Distance(own->Stand, Sight::StandOf(box.Owner())) > Sight::Nudge) return false;
    return HolderAt(look, own->Place.Out(spot)) == holder;
}

// In sight is what lies bare in its middle, also while a list moves it.
void NoteSince(const Look& look) {
    auto before = std::exchange(since, {});
    for (const Trace& trace : look.Traces) {
        const Object& o = trace.What->Owner();
        bool isTaking = trace.Holder && trace.Holder->IsTaking() && o.Get<Touchable>() == trace.Holder;
        if (!isTaking || HolderAt(look, trace.Place.Origin) != trace.Holder) continue;
        auto known = before.find(&o);
        since[&o] = known == before.end() ? look.When : std::max(known->second, trace.What->ShownAt());
    }
}
}  // namespace

Point Sight::StandOf(const Object& o) {
    Vec way;
    for (const Object* above = &o; above; above = above->Parent()) way += above->Position - Point();
    return Point() + way;
}

Hold Sight::LookAway() { return awayFor.Take(); }

void Sight::Step() {
    if (awayFor || Time::Frame() % StepsPerLook != 0) return;
    while (!looks.empty() && looks.front().When < Time::Real() - Reaction::Glance) looks.pop_front();
    Look& look = looks.emplace_back(Time::Real());
    for (auto& seen : Screens::See())
        if (Screens::StopsFingers(*seen.What))
            look.Traces.push_back({seen.What, Screens::HolderOf(&seen.What->Owner()), seen.Place, seen.Cut,
                                   seen.What->Extent(), StandOf(seen.What->Owner())});
    NoteSince(look);
}

double Sight::SeenSince(const Object& o) {
    auto inSight = since.find(&o);
    return Reaction::Glance + (inSight == since.end() ? Time::Real() : inSight->second);
}

bool Sight::IsSeen(Box& box, Point at) {
    auto now = Screens::Find(box.Owner());
    if (!now || Time::Real() < box.ShownAt() + Reaction::Glance) return false;
    const Touchable* holder = Screens::HolderOf(&box.Owner());
    Point spot = now->Place.In(at);
    // A neighbour that grows may push it aside under the finger.
    return std::ranges::all_of(
        looks, [&](const Look& look) { return HolderAt(look, at) == holder || WasInPlace(look, box, holder, spot); });
}
