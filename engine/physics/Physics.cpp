#include "engine/physics/Physics.h"

#include <box2d/b2_dynamic_tree.h>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/physics/Solid.h"

COMPONENT(Circle)
COMPONENT_AS(Rect, RectCollider)
COMPONENT(Capsule)
COMPONENT(Body)
COMPONENT(Area)

namespace {
uint64_t created = 0;
std::vector<Area*> areas;  // all that are on, in order of creation

bool Has(const std::vector<Collider*>& list, const Collider* c) {
    return std::find(list.begin(), list.end(), c) != list.end();
}
}  // namespace

// All colliders that are on, sorted by layer and place: 300 enemies that look for a hero do not see each other.
class ColliderTree {
public:
    static void Add(Collider& c) {
        all.push_back(&c);
        fresh.push_back(&c);
    }

    static void Remove(Collider& c) {
        std::erase(all, &c);
        std::erase(fresh, &c);
        Uproot(c);
        c.settled = false;
        c.solid = nullptr;
    }

    static void MoveSolids(float seconds) {
        for (Collider* c : all) {
            bool moves = c->body == c, stops = moves || Solid::IsObstacle(c->Layer);
            if (stops && !c->solid) c->solid = std::make_unique<Solid>(*c, moves ? static_cast<Body*>(c) : nullptr);
            if (!stops) c->solid = nullptr;
            if (c->solid) c->solid->Aim(seconds);
        }
        Solid::Step(seconds);
        for (Collider* c : all)
            if (c->solid) c->solid->Arrive(seconds);
    }

    static void Settle() {
        for (Collider* c : all) {
            if (IsSought(*c)) Place(*c);
            else Uproot(*c);
            c->settled = true;
        }
        fresh.clear();
    }

    static std::vector<Collider*> Find(const Shape& in, Layers on) {
        if (on.Bits() & ~sought) {
            sought |= on.Bits();
            for (Collider* c : all)
                if (!c->tree && IsSought(*c)) Place(*c);
        }
        for (Collider* c : fresh)
            if (IsSought(*c)) Place(*c);
        struct Query {
            const Shape& In;
            b2DynamicTree* Tree;
            std::vector<Collider*> Found;
            bool QueryCallback(int leaf) {
                auto* c = static_cast<Collider*>(Tree->GetUserData(leaf));
                if (c->Outline().Touches(In)) Found.push_back(c);
                return true;
            }
        } query{in, nullptr, {}};
        const b2AABB around = Bounds(in);
        for (auto& [layer, tree] : trees)
            if (layer.Meets(on)) (query.Tree = tree.get())->Query(&query, around);
        std::sort(query.Found.begin(), query.Found.end(), Collider::Earlier);
        return std::move(query.Found);
    }

private:
    // Most bodies only push: nobody looks for them.
    static bool IsSought(const Collider& c) { return c.Layer.Bits() & sought; }

    static b2DynamicTree& TreeOf(Layers layer) {
        for (auto& [of, tree] : trees)
            if (of == layer) return *tree;
        return *trees.emplace_back(layer, std::make_unique<b2DynamicTree>()).second;
    }

    static b2AABB Bounds(const Shape& s) {
        Rect r = s.Bounds();
        return {{r.X, r.Y}, {r.Right(), r.Bottom()}};
    }

    static void Place(Collider& c) {
        Shape shape = c.Outline();
        Vec moved = shape.Corners[0] - std::exchange(c.placed, shape.Corners[0]);
        b2DynamicTree& tree = TreeOf(c.Layer);
        if (c.tree == &tree) {
            tree.MoveProxy(c.leaf, Bounds(shape), {moved.X, moved.Y});
            return;
        }
        Uproot(c);
        c.tree = &tree;
        c.leaf = tree.CreateProxy(Bounds(shape), &c);
    }

    static void Uproot(Collider& c) {
        if (c.tree) std::exchange(c.tree, nullptr)->DestroyProxy(c.leaf);
    }

    inline static std::vector<std::pair<Layers, std::unique_ptr<b2DynamicTree>>> trees;
    inline static std::vector<Collider*> all, fresh;  // fresh: on since the last step
    inline static uint32_t sought = 0;                // all layers that any search was for
};

std::vector<Collider*> Physics::Find(const Shape& in, Layers on) { return ColliderTree::Find(in, on); }
bool Physics::IsBlocked(Point p, Layers by) { return !Find(Shape::Circle(p, 0), by).empty(); }

void Physics::Step() {
    if (Time::Delta() == 0) return;
    ColliderTree::MoveSolids(Time::Delta());
    ColliderTree::Settle();
    for (Area* a : std::vector(areas))  // what they tell may switch areas on and off
        if (a->IsLive()) a->Look();
}

Collider::Collider() : order(created++) {}
Collider::~Collider() = default;

void Collider::OnEnable() {
    body = Owner().GetAbove<Body>();
    ColliderTree::Add(*this);
}

void Collider::OnDisable() {
    ColliderTree::Remove(*this);
    while (!within.empty()) within.front()->Drop(*this);
}

// How a long shape lies. A mirror above it, as of a figure that looks left, turns it the other way.
static float Slant(const Object& o) { return (o.ToWorld({1, 0}) - o.WorldPosition()).Degrees(); }

Shape ShapeAt(const Object& o, float radius, Vec size) {
    Vec scale = o.WorldScale();
    if (size != Vec{}) return Shape::Box(o.WorldPosition(), size.Times(scale), Slant(o));
    return Shape::Circle(o.WorldPosition(), radius * std::max(std::abs(scale.X), std::abs(scale.Y)));
}

Shape Capsule::Outline() const {
    Vec size = Size.Times(Owner().WorldScale());
    return Shape::Capsule(Owner().WorldPosition(), {std::abs(size.X), std::abs(size.Y)}, Slant(Owner()));
}

Area::Area() : order(created++) {}

void Area::OnEnable() {
    life++;
    body = Owner().GetAbove<Body>();
    areas.insert(
        std::upper_bound(areas.begin(), areas.end(), this, [](auto* a, auto* b) { return a->order < b->order; }), this);
}

void Area::OnDisable() {
    life++;
    std::erase(areas, this);
    while (!inside.empty()) Drop(*inside.front());
}

void Area::Look() {
    std::vector<Collider*> seen = Physics::Find(Outline(), Sees);
    std::erase_if(
        seen, [&](Collider* c) { return !c->settled || (body && c->body == body) || (Only && !Only.Meets(c->Tag)); });
    // Whoever is told may end anybody, this area too.
    const int now = life;
    for (Collider* c : std::vector(inside))
        if (life == now && !Has(seen, c)) Drop(*c);
    for (Collider* c : seen) {
        if (life != now) return;
        if (!c->settled) continue;
        if (Has(inside, c)) {
            Tell(Stay, *c);
        } else {
            inside.insert(std::upper_bound(inside.begin(), inside.end(), c, Collider::Earlier), c);
            c->within.push_back(this);
            Tell(Enter, *c);
        }
    }
}

void Area::Drop(Collider& c) {
    if (!std::erase(inside, &c)) return;
    std::erase(c.within, this);
    Tell(Exit, c);
}

// An error ends that call alone, never the frame.
void Area::Tell(const Callback<Collider&>& call, Collider& c) {
    if (!call) return;
    try {
        call(c);
    } catch (const std::exception& e) {
        LogException("Area of " + Owner().Name, e);
    }
}
