#include "engine/WorldView.h"

#include <algorithm>

#include "engine/Ground.h"
#include "engine/World.h"
#include "engine/screen/Screen.h"

COMPONENT(SortingGroup)

namespace {
Point middle;
float height = 19.2f;

struct Seen {
    int Order;   // of the group it belongs to
    float Y;     // where that group stands
    int Group;   // in order of the tree
    int Number;  // within its group
    Object* What;
    Visual* Shown;  // nothing for a tree of boxes
    Space Place;    // in pixels

    bool operator<(const Seen& o) const {
        if (Order != o.Order) return Order < o.Order;
        if (Y != o.Y) return Y > o.Y;
        if (Group != o.Group) return Group < o.Group;
        return Number < o.Number;
    }
};

// Walks all objects that are on and notes what they show.
class Gatherer {
public:
    std::vector<Seen> All;

    void Visit(Object& o, const Space& above, const Seen* group) {
        Space place = above * Space::At({o.Position.X * 100, -o.Position.Y * 100}, o.Scale, -o.Rotation);
        Seen own{0, o.IsOn() ? -place.Origin.Y : 0, groups + 1, 0, &o, nullptr, place};
        bool begins = false;
        Space inside = place;
        for (auto& c : o.Components()) {
            if (!c->IsLive()) continue;
            if (dynamic_cast<Screen*>(c.get())) return;  // that one is drawn over the world
            if (auto* sorting = dynamic_cast<SortingGroup*>(c.get()); sorting && !group)
                own.Order = sorting->Order, begins = true;
        }
        Seen base = group ? *group : own;
        if (!group) groups++;
        base.What = &o;
        base.Place = place;
        if (o.Get<Box>()) return Add(base, nullptr);
        for (auto& c : o.Components())
            if (auto* visual = dynamic_cast<Visual*>(c.get()); visual && visual->IsLive()) {
                Add(base, visual);
                if (auto posed = visual->Posed(AreaOf(*visual))) inside = inside * *posed, begins = true;
            }
        for (auto& child : o.Children())
            if (child->IsOn()) Visit(*child, inside, begins || group ? &base : nullptr);
    }
    static Rect AreaOf(Visual& v) { return Rect::Around({}, v.Wants(0)); }

private:
    void Add(Seen seen, Visual* shown) {
        seen.Shown = shown;
        seen.Number = int(All.size());
        All.push_back(seen);
    }
    int groups = 0;
};
}  // namespace

void WorldView::Look(Point at, float high) {
    middle = at;
    height = high;
}
Point WorldView::Middle() { return middle; }
Vec WorldView::Size() {
    Vec screen = Draw::ScreenSize();
    return screen * (height / screen.Y);
}
Space WorldView::OnScreen() {
    Vec screen = Draw::ScreenSize();
    float zoom = screen.Y / height;
    return Space::At(Point() + screen / 2 - Vec{middle.X, -middle.Y} * zoom, {zoom, -zoom});
}

void WorldView::Draw() {
    Space world = OnScreen();
    Gatherer seen;
    seen.Visit(World::Scene(), Space::At(world.Origin, Vec{world.XAxis.X, world.XAxis.X} / 100), nullptr);
    std::sort(seen.All.begin(), seen.All.end());
    auto drawAll = [&](auto draw) {
        for (auto& s : seen.All) {
            Draw::Within within(s.Place);
            draw(s);
        }
    };
    drawAll([](const Seen& s) {
        if (dynamic_cast<Ground*>(s.Shown)) s.Shown->Draw(Gatherer::AreaOf(*s.Shown), false);
    });
    drawAll([](const Seen& s) {
        if (s.Shown) s.Shown->DrawShadow(Gatherer::AreaOf(*s.Shown));
    });
    drawAll([](const Seen& s) {
        if (!s.Shown) Screens::Draw(*s.What->Get<Box>());
        else if (!dynamic_cast<Ground*>(s.Shown)) s.Shown->Draw(Gatherer::AreaOf(*s.Shown), false);
    });
}
