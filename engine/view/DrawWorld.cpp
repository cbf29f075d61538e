#include "engine/view/DrawWorld.h"

#include <algorithm>
#include <tuple>

#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "engine/view/Ground.h"
#include "engine/world/World.h"

COMPONENT(SortingGroup)

namespace {
// What is drawn together: by its order, then by how near its foot stands, then as in the tree.
struct Group {
    int Order = 0;
    float Y = 0;
    int Number = 0;
};

struct Seen {
    Group In;
    int Number;
    Visual* What;  // nothing for a tree of boxes
    Box* Boxes;
    Transform Place;  // in pixels

    bool operator<(const Seen& o) const {
        return std::tie(In.Order, In.Y, In.Number, Number) < std::tie(o.In.Order, o.In.Y, o.In.Number, o.Number);
    }
    Object& Owner() const { return What ? What->Owner() : Boxes->Owner(); }
    Rect Area() const { return Rect::FromCenter({}, What ? What->GetPreferredSize(0) : Boxes->GetLayoutSize()); }
};

// Notes all that an object and those below it show.
class Gatherer {
public:
    std::vector<Seen> All;

    void Visit(Object& o, const Transform& above, const Group* groupAbove = nullptr) {
        if (o.Get<Screen>()) return;
        Transform place = above * Transform::Create({o.Position.X * PixelsPerUnit, -o.Position.Y * PixelsPerUnit},
                                                    o.Scale, -o.Rotation);
        Group group = groupAbove ? *groupAbove : Group{0, place.Origin.Y, ++groups};
        bool together = groupAbove;
        if (auto* sorting = o.Get<SortingGroup>(); sorting && (!together || sorting->Order != 0)) {
            group.Order = sorting->Order;
            group.Y -= sorting->Depth * PixelsPerUnit * above.GetScale();
            together = true;
        }
        if (Box* box = o.Get<Box>()) return Add({group, 0, nullptr, box, place});

        Transform inside = place;
        for (auto& c : o.Components()) {
            auto* visual = c->As<Visual>();
            if (!visual || !visual->IsActive()) continue;
            Add({group, 0, visual, nullptr, place});
            if (auto posed = visual->GetChildTransform(All.back().Area())) {
                inside = inside * *posed;
                together = true;
            }
        }
        for (auto& child : o.Children())
            if (child->IsSelfActive()) Visit(*child, inside, together ? &group : nullptr);
    }

private:
    void Add(Seen seen) {
        seen.Number = int(All.size());
        All.push_back(seen);
    }
    int groups = 0;
};

// All that the scene shows, the undermost first.
std::vector<Seen> See() {
    Camera* camera = Camera::S();
    Transform world = camera
                          ? camera->GetWorldToScreen()
                          : Transform::Create(Point() + Renderer::GetScreenSize() / 2, {PixelsPerUnit, -PixelsPerUnit});
    Gatherer seen;
    seen.Visit(World::GetScene(), Transform::Create(world.Origin, Vec{world.XAxis.X, world.XAxis.X} / PixelsPerUnit));
    std::sort(seen.All.begin(), seen.All.end());
    return std::move(seen.All);
}

// What a very wide window has beside the world.
void Darken(const Rect& window) {
    constexpr Color dark{.04f, .03f, .09f, .8f};
    Vec screen = Renderer::GetScreenSize();
    if (window.X <= 0) return;
    Renderer::FillRect({0, 0, window.X, screen.Y}, dark);
    Renderer::FillRect({window.MaxX(), 0, screen.X - window.MaxX(), screen.Y}, dark);
}
}  // namespace

void DrawWorld() {
    const std::vector<Seen> all = See();
    auto drawAll = [&](auto draw) {
        for (auto& s : all) {
            Renderer::TransformScope within(s.Place);
            draw(s);
        }
    };
    drawAll([](const Seen& s) {
        if (s.What && s.What->As<Ground>()) s.What->Draw(s.Area(), false);
    });
    drawAll([](const Seen& s) {
        if (s.What) s.What->DrawShadow(s.Area());
    });
    drawAll([](const Seen& s) {
        if (!s.What) Screens::Draw(*s.Boxes);
        else if (!s.What->As<Ground>()) s.What->Draw(s.Area(), false);
    });
    if (const Camera* camera = Camera::S()) Darken(camera->GetViewport());
}

std::vector<Object*> FindObjectsDrawnOver(const Box& box) {
    const std::vector<Seen> all = See();
    auto own =
        std::ranges::find_if(all, [&](const Seen& s) { return s.Boxes && IsInSubtree(&box.Owner(), s.Owner()); });
    if (own == all.end()) return {};
    std::vector<Object*> over;
    for (const Seen& s : std::ranges::subrange(own + 1, all.end()))
        if (s.Area().Contains(s.Place.ApplyInverse(own->Place.Origin))) over.push_back(&s.Owner());
    return over;
}
