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

// A set of collision layers. They decide which colliders push each other, and which colliders are found by areas and
// searches. Templates write `layer=HitEnemy` or `sees=HitHero,HitSubtitute`.
using Layers = NamedFlags<struct LayerNames>;
// A set of tags, which describe the object of a collider. Templates write `tag=Enemy`.
using Tags = NamedFlags<struct TagNames>;

// Returns a circle, or a rectangle if `size` is not zero, with the position, rotation and scale of the object.
Shape MakeWorldShape(const Object& object, float radius, Vec size = {});

// Base class for shapes that areas and FindColliders() detect. A collider follows the position, rotation and scale of
// its object. Colliders on obstacle layers also stop bodies.
class Collider : public Component {
public:
    Collider();
    ~Collider() override;
    Layers Layer;
    Tags Tag;

    // Returns the current shape in world coordinates.
    virtual Shape GetWorldShape() const = 0;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Area;
    friend class Colliders;
    static bool WasCreatedBefore(const Collider* a, const Collider* b) { return a->creationIndex < b->creationIndex; }

    const uint64_t creationIndex;
    const Body* body = nullptr;    // the nearest body in this object and its parents
    std::unique_ptr<Solid> solid;  // null if the collider neither pushes nor stops bodies
    ColliderRow* row = nullptr;    // null while disabled and until the first step
    std::vector<Area*> containingAreas;
};

class Circle : public Collider {
public:
    float Radius = .5f;
    FIELDS(Radius, Layer, Tag)
    Shape GetWorldShape() const override { return MakeWorldShape(Owner(), Radius); }
};

// A rectangle. Templates call this component `Rect`.
class RectCollider : public Collider {
public:
    Vec Size{1, 1};
    FIELDS(Size, Layer, Tag)
    Shape GetWorldShape() const override { return MakeWorldShape(Owner(), 0, Size); }
};

// A rectangle whose two shorter sides are semicircles.
class Capsule : public Collider {
public:
    Vec Size{1, 2};
    FIELDS(Size, Layer, Tag)
    Shape GetWorldShape() const override;
};

// A circle with a mass. Bodies push each other and stop at obstacles. Game code moves a body by setting the position of
// its object, and the next step resolves the collisions on the way. Moves of more than one unit ignore collisions.
class Body : public Circle {
public:
    float Mass = 1;
    Vec Velocity;  // units per second, in addition to moves by game code; reduced by collisions
    FIELDS(Mass, Radius, Layer, Tag)

    void ApplyImpulse(Vec impulse) { Velocity += impulse / Mass; }
    void Stop() { Velocity = {}; }
};

// A trigger that reports colliders which enter, stay in or leave its shape. Areas are updated after each step, in order
// of creation. They ignore colliders of their own body. If a collider or the area is disabled, Exit is called at once.
class Area : public Component {
public:
    Area();
    float Radius = 0;
    Vec Size;  // size of a rectangle; zero = a circle with `Radius`
    Layers Sees;
    Tags Only;  // detects only colliders with one of these tags; empty = all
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
    void UpdateCollidersInside();
    std::vector<Collider*> FindDetectedColliders() const;
    void AddOrKeepCollider(Collider& collider);
    void RemoveCollider(Collider& collider);
    void InvokeCallback(const Callback<Collider&>& callback, Collider& collider);

    const uint64_t creationIndex;
    const Body* body = nullptr;
    int toggleCount = 0;  // how often the area was enabled or disabled
    std::vector<Collider*> inside;
};

namespace Physics {
// Lets objects on the layers in `First` collide with objects on the layers in `Second`.
struct CollisionRule {
    Layers First, Second;
};
// Sets the names of layers and tags, and the layers that collide with each other. Create one static object of this
// class, so that templates can use the names. `layerNames` and `tagNames` must exist until the program ends.
struct CollisionLayers {
    CollisionLayers(const EnumNames& layerNames, const EnumNames& tagNames, const std::vector<CollisionRule>& rules);
};

// Returns the colliders on these layers that overlap `shape`, in order of creation. May miss a collider that has moved
// more than a quarter of a unit since the last step.
std::vector<Collider*> FindColliders(const Shape& shape, Layers layers);
// Whether a collider on these layers covers the point.
bool HasColliderAt(Point position, Layers layers);

// Moves the bodies, then updates the areas. Does nothing while game time is paused.
void Step();
}  // namespace Physics
