#include "engine/screen/VisibilityTracker.h"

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
    Transform Place;
    Rect Cut;
    Vec Size;
    Point Stand;

    bool IsUnder(Point at) const {
        return Cut.Contains(at) && Rect::FromCenter({}, Size).Contains(Place.ApplyInverse(at));
    }
};
struct Look {
    double When;
    std::vector<Trace> Traces;  // the undermost first
};
std::deque<Look> looks;
HeldFlag awayFor;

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
    if (own == look.Traces.end() ||
        Distance(own->Stand, VisibilityTracker::GetRestPosition(box.Owner())) > VisibilityTracker::MoveTolerance)
        return false;
    return HolderAt(look, own->Place.Apply(spot)) == holder;
}

// In sight is what lies bare in its middle, also while a list moves it.
void NoteSince(const Look& look) {
    auto before = std::exchange(since, {});
    for (const Trace& trace : look.Traces) {
        const Object& o = trace.What->Owner();
        bool isTaking = trace.Holder && trace.Holder->IsIrreversible() && o.Get<Touchable>() == trace.Holder;
        if (!isTaking || HolderAt(look, trace.Place.Origin) != trace.Holder) continue;
        auto known = before.find(&o);
        since[&o] = known == before.end() ? look.When : std::max(known->second, trace.What->GetShownTime());
    }
}
}  // namespace

Point VisibilityTracker::GetRestPosition(const Object& object) {
    Vec way;
    for (const Object* above = &object; above; above = above->Parent()) way += above->Position - Point();
    return Point() + way;
}

Hold VisibilityTracker::PauseTracking() { return awayFor.Acquire(); }

void VisibilityTracker::Update() {
    if (awayFor || Time::StepCount() % StepsPerLook != 0) return;
    while (!looks.empty() && looks.front().When < Time::RealNow() - Reaction::GlanceTime) looks.pop_front();
    Look& look = looks.emplace_back(Time::RealNow());
    for (auto& seen : Screens::GetVisibleBoxes())
        if (Screens::BlocksTouches(*seen.Source))
            look.Traces.push_back({seen.Source, Screens::FindTouchable(&seen.Source->Owner()), seen.ToScreen,
                                   seen.ClipArea, seen.Source->GetLayoutSize(), GetRestPosition(seen.Source->Owner())});
    NoteSince(look);
}

double VisibilityTracker::GetVisibleSince(const Object& object) {
    auto inSight = since.find(&object);
    return Reaction::GlanceTime + (inSight == since.end() ? Time::RealNow() : inSight->second);
}

bool VisibilityTracker::WasSeenLongEnough(Box& box, Point position) {
    auto now = Screens::FindVisibleBox(box.Owner());
    if (!now || Time::RealNow() < box.GetShownTime() + Reaction::GlanceTime) return false;
    const Touchable* holder = Screens::FindTouchable(&box.Owner());
    Point spot = now->ToScreen.ApplyInverse(position);
    // A neighbour that grows may push it aside under the finger.
    return std::ranges::all_of(looks, [&](const Look& look) {
        return HolderAt(look, position) == holder || WasInPlace(look, box, holder, spot);
    });
}
