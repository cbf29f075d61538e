#pragma once
#include "engine/physics/NamedFlags.h"
#include "engine/physics/Shape.h"
#include "engine/world/Callback.h"
#include "engine/world/Object.h"

class Area;
class Body;
class Solid;
class ColliderRow;
namespace Physics {
void Step();
}

// Where a thing is to be found: layer=HitEnemy, sees=HitHero,HitSubtitute.
using Layers = NamedFlags<struct LayerNames>;
// What it is: tag=Enemy.
using Tags = NamedFlags<struct TagNames>;

// A circle, or a rectangle if a size is given, that moves, turns and grows with its object.
Shape MakeWorldShape(const Object& object, float radius, Vec size = {});

// What areas and searches find: a shape that moves, turns and grows with its object. On a layer that stops bodies it is
// an obstacle.
class Collider : public Component {
public:
    Collider();
    ~Collider() override;
    Layers Layer;
    Tags Tag;

    // As it stands in the world now.
    virtual Shape GetWorldShape() const = 0;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Area;
    friend class Colliders;
    static bool WasCreatedBefore(const Collider* a, const Collider* b) { return a->order < b->order; }

    const uint64_t order;          // of creation
    const Body* body = nullptr;    // what it moves with
    std::unique_ptr<Solid> solid;  // if it stops others
    ColliderRow* row = nullptr;    // of its layer; nothing before a step has passed since it was switched on
    std::vector<Area*> within;
};

class Circle : public Collider {
public:
    float Radius = .5f;
    FIELDS(Radius, Layer, Tag)
    Shape GetWorldShape() const override { return MakeWorldShape(Owner(), Radius); }
};

// A rectangle; templates call it Rect.
class RectCollider : public Collider {
public:
    Vec Size{1, 1};
    FIELDS(Size, Layer, Tag)
    Shape GetWorldShape() const override { return MakeWorldShape(Owner(), 0, Size); }
};

// Round at both ends of its longer side.
class Capsule : public Collider {
public:
    Vec Size{1, 2};
    FIELDS(Size, Layer, Tag)
    Shape GetWorldShape() const override;
};

// A round thing with weight. Bodies push each other and stop at obstacles, though game code simply writes where they
// are: what it writes is how they try to move in the next step. A leap of more than one unit is not hindered.
class Body : public Circle {
public:
    float Mass = 1;
    Vec Velocity;  // what it does by itself, in units a second; obstacles take it away
    FIELDS(Mass, Radius, Layer, Tag)

    void ApplyImpulse(Vec impulse) { Velocity += impulse / Mass; }
    void Stop() { Velocity = {}; }
};

// Watches who comes in, stays and leaves. It tells after each step, in order of creation, and does not see what moves
// with its own body. Whoever is switched off or given back leaves inside that call, and so do all when the area is.
class Area : public Component {
public:
    Area();
    float Radius = 0;
    Vec Size;  // of a rectangle, for one that is not round
    Layers Sees;
    Tags Only;  // with one of these tags; any if empty
    Callback<Collider&> Enter, Stay, Exit;
    FIELDS(Radius, Size, Sees, Only, Enter, Stay, Exit)

    Shape GetWorldShape() const { return MakeWorldShape(Owner(), Radius, Size); }
    const std::vector<Collider*>& GetCollidersInside() const { return inside; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Collider;
    friend void Physics::Step();
    void UpdateContents();
    void RemoveCollider(Collider& collider);
    void Notify(const Callback<Collider&>& callback, Collider& collider);

    const uint64_t order;
    const Body* body = nullptr;
    int life = 0;  // counts how often it was switched on
    std::vector<Collider*> inside;
};

namespace Physics {
// Says once what layers and tags are called, and who pushes whom: each of the first with each of the second. Bodies
// without a layer push everybody.
struct CollisionRule {
    Layers First, Second;
};
bool DefineLayers(const EnumNames& layers, const EnumNames& tags, const std::vector<CollisionRule>& collisions);

// All on these layers that touch a shape now, in order of their creation. Only who was put far away since the last step
// is not found there yet.
std::vector<Collider*> FindColliders(const Shape& shape, Layers layers);
// Whether anything on these layers covers a place.
bool IsBlocked(Point point, Layers layers);

// Moves the bodies, then tells the areas; the world calls it. Nothing happens while game time stands still.
void Step();
}  // namespace Physics
