#include "engine/physics/Physics.h"

#include <deque>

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

// All colliders of one layer, from left to right. Hardly anybody passes another within a step, so that order is cheap
// to keep up.
class ColliderRow {
public:
    explicit ColliderRow(Layers layer) : Of(layer) {}
    const Layers Of;

    void Join(Collider& c) { places.push_back({.Who = &c}); }
    void Leave(const Collider& c) {
        std::erase_if(places, [&](const Place& p) { return p.Who == &c; });
    }

    // Once in each step. Most bodies only push: nobody looks for them, and it does not matter how they stand.
    void KeepUp() {
        if (isSought) Sort();
    }

    void Find(const Shape& in, std::vector<Collider*>& found) {
        constexpr float stride = .25f;  // so far somebody may have walked since he was put into his place
        if (!std::exchange(isSought, true)) Sort();
        Rect around = in.GetBounds().Inset(-stride);
        auto isLeft = [](const Place& p, float x) { return p.Left < x; };
        auto p = std::lower_bound(places.begin(), places.end(), around.X - widest, isLeft);
        for (; p != places.end() && p->Left <= around.MaxX(); ++p) {
            bool isNear = p->Right >= around.X && p->Top <= around.MaxY() && p->Bottom >= around.Y;
            if (isNear && p->Who->GetWorldShape().Overlaps(in)) found.push_back(p->Who);
        }
    }

private:
    struct Place {
        float Left, Right, Top, Bottom;
        Collider* Who;
    };

    // Sees where everybody is by now, and lets each slide to his place.
    void Sort() {
        widest = 0;
        for (size_t i = 0; i < places.size(); i++) {
            Collider* who = places[i].Who;
            Rect r = who->GetWorldShape().GetBounds();
            size_t to = i;
            for (; to > 0 && places[to - 1].Left > r.X; to--) places[to] = places[to - 1];
            places[to] = {r.X, r.MaxX(), r.Y, r.MaxY(), who};
            widest = std::max(widest, r.W);
        }
    }

    std::vector<Place> places;
    float widest = 0;
    bool isSought = false;
};

// All colliders that are on. Each stands in the row of its layer, so that 300 enemies that look for a hero do not see
// each other.
class Colliders {
public:
    static void Add(Collider& c) {
        all.push_back(&c);
        fresh.push_back(&c);
    }

    static void Remove(Collider& c) {
        std::erase(all, &c);
        std::erase(fresh, &c);
        if (c.row) std::exchange(c.row, nullptr)->Leave(c);
        c.solid = nullptr;
    }

    static void MoveSolids(float seconds) {
        for (Collider* c : all) {
            bool moves = c->body == c, stops = moves || Solid::IsObstacleLayer(c->Layer);
            if (stops && !c->solid) c->solid = std::make_unique<Solid>(*c, moves ? static_cast<Body*>(c) : nullptr);
            if (!stops) c->solid = nullptr;
            if (c->solid) c->solid->ReadObjectPosition(seconds);
        }
        Solid::Step(seconds);
        for (Collider* c : all)
            if (c->solid) c->solid->WriteObjectPosition(seconds);
    }

    static void Settle() {
        for (Collider* c : all) {
            if (c->row && c->row->Of == c->Layer) continue;
            if (c->row) c->row->Leave(*c);
            c->row = &RowOf(c->Layer);
            c->row->Join(*c);
        }
        fresh.clear();
        for (ColliderRow& row : rows) row.KeepUp();
    }

    static std::vector<Collider*> Find(const Shape& in, Layers on) {
        std::vector<Collider*> found;
        for (ColliderRow& row : rows)
            if (row.Of.Intersects(on)) row.Find(in, found);
        for (Collider* c : fresh)
            if (c->Layer.Intersects(on) && c->GetWorldShape().Overlaps(in)) found.push_back(c);
        std::sort(found.begin(), found.end(), Collider::WasCreatedBefore);
        return found;
    }

private:
    static ColliderRow& RowOf(Layers layer) {
        for (ColliderRow& row : rows)
            if (row.Of == layer) return row;
        return rows.emplace_back(layer);
    }

    inline static std::deque<ColliderRow> rows;       // they stay for ever
    inline static std::vector<Collider*> all, fresh;  // fresh: on since the last step
};

std::vector<Collider*> Physics::FindColliders(const Shape& shape, Layers layers) {
    return Colliders::Find(shape, layers);
}
bool Physics::IsBlocked(Point point, Layers layers) { return !FindColliders(Shape::Circle(point, 0), layers).empty(); }

void Physics::Step() {
    if (Time::Delta() == 0) return;
    Colliders::MoveSolids(Time::Delta());
    Colliders::Settle();
    for (Area* a : std::vector(areas))  // what they tell may switch areas on and off
        if (a->IsActive()) a->UpdateContents();
}

Collider::Collider() : order(created++) {}
Collider::~Collider() = default;

void Collider::OnEnable() {
    body = Owner().FindInParents<Body>();
    Colliders::Add(*this);
}

void Collider::OnDisable() {
    Colliders::Remove(*this);
    while (!within.empty()) within.front()->RemoveCollider(*this);
}

// How a long shape lies. A mirror above it, as of a figure that looks left, turns it the other way.
static float Slant(const Object& o) { return (o.ToWorld({1, 0}) - o.WorldPosition()).AngleDegrees(); }

Shape MakeWorldShape(const Object& object, float radius, Vec size) {
    Vec scale = object.WorldScale();
    if (size != Vec{}) return Shape::Box(object.WorldPosition(), size.ScaledBy(scale), Slant(object));
    return Shape::Circle(object.WorldPosition(), radius * std::max(std::abs(scale.X), std::abs(scale.Y)));
}

Shape Capsule::GetWorldShape() const {
    Vec size = Size.ScaledBy(Owner().WorldScale());
    return Shape::Capsule(Owner().WorldPosition(), {std::abs(size.X), std::abs(size.Y)}, Slant(Owner()));
}

Area::Area() : order(created++) {}

void Area::OnEnable() {
    life++;
    body = Owner().FindInParents<Body>();
    areas.insert(
        std::upper_bound(areas.begin(), areas.end(), this, [](auto* a, auto* b) { return a->order < b->order; }), this);
}

void Area::OnDisable() {
    life++;
    std::erase(areas, this);
    while (!inside.empty()) RemoveCollider(*inside.front());
}

void Area::UpdateContents() {
    std::vector<Collider*> seen = Physics::FindColliders(GetWorldShape(), Sees);
    std::erase_if(
        seen, [&](Collider* c) { return !c->row || (body && c->body == body) || (Only && !Only.Intersects(c->Tag)); });
    // Whoever is told may end anybody, this area too.
    const int now = life;
    for (Collider* c : std::vector(inside))
        if (life == now && !Has(seen, c)) RemoveCollider(*c);
    for (Collider* c : seen) {
        if (life != now) return;
        if (!c->row) continue;
        if (Has(inside, c)) {
            Notify(Stay, *c);
        } else {
            inside.insert(std::upper_bound(inside.begin(), inside.end(), c, Collider::WasCreatedBefore), c);
            c->within.push_back(this);
            Notify(Enter, *c);
        }
    }
}

void Area::RemoveCollider(Collider& collider) {
    if (!std::erase(inside, &collider)) return;
    std::erase(collider.within, this);
    Notify(Exit, collider);
}

// An error ends that call alone, never the frame.
void Area::Notify(const Callback<Collider&>& callback, Collider& collider) {
    if (!callback) return;
    try {
        callback(collider);
    } catch (const std::exception& e) {
        LogException("Area of " + Owner().Name, e);
    }
}
