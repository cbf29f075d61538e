#pragma once
#include "engine/physics/NamedFlags.h"
#include "engine/physics/Shape.h"
#include "engine/world/Callback.h"
#include "engine/world/Object.h"

class Area;
class Body;
class Solid;
class SortedColliders;
namespace Physics {
void Step();
}

// A set of collision layers. Layers decide which colliders push each other, and which colliders areas and searches
// find. Examples of lines in a template:
//
//     hit     Circle .35 layer=HitHero tag=Hero
//     touch   Area .6 sees=HitHero,HitEnemy
using Layers = NamedFlags<struct LayerNames>;
// A set of tags, which describe the object of a collider. Example: `tag=Hero`.
using Tags = NamedFlags<struct TagNames>;

// Returns a circle, or a rectangle if `size` is not zero, with the position, rotation and scale of the object.
Shape MakeWorldShape(const Object& object, float radius, Vec size = {});

// Base class for shapes that areas and FindColliders() detect. A collider follows the position, rotation and scale of
// its object. If the layer of a collider has a CollisionRule, the collider also stops bodies.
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
    // Returns false for a disabled collider, and for a collider that was enabled after the last step.
    bool IsDetectableByAreas() const { return sortedColliders != nullptr; }
    static bool WasCreatedBefore(const Collider* a, const Collider* b) { return a->creationIndex < b->creationIndex; }

    const uint64_t creationIndex;
    const Body* body = nullptr;                  // the nearest body in this object and its parents
    std::unique_ptr<Solid> solid;                // null if the collider neither pushes nor stops bodies
    SortedColliders* sortedColliders = nullptr;  // the list that contains this collider; null until the first step
    std::vector<Area*> containingAreas;
};

class Circle : public Collider {
public:
    float Radius = .5f;
    FIELDS(Radius, Layer, Tag)
    Shape GetWorldShape() const override { return MakeWorldShape(Owner(), Radius); }
};

// A rectangle. Its name in template files is `Rect`.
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

// A trigger that reports the colliders that enter, stay in or leave its shape. All areas are updated at the end of each
// step, in order of creation. An area ignores the colliders of its own body. If the area or a collider inside the area
// is disabled, the callback `Exit` is called immediately.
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
    bool ShouldIgnore(const Collider& collider) const;
    void NotifyEnterOrStay(Collider& collider);
    void RemoveAndNotifyExit(Collider& collider);
    void InvokeCallback(const Callback<Collider&>& callback, Collider& collider);

    const uint64_t creationIndex;
    const Body* body = nullptr;
    int disableCount = 0;  // how often the area was disabled
    std::vector<Collider*> inside;
};

namespace Physics {
// Lets colliders on the layers in `First` collide with colliders on the layers in `Second`.
struct CollisionRule {
    Layers First, Second;
};
// Sets the names of all layers and tags, and defines which layers collide with each other. The game creates one static
// object of this class, before it loads the template files that contain these names. The lists of names must exist
// until the program ends.
struct LayerRegistration {
    LayerRegistration(const EnumNames& permanentLayerNames, const EnumNames& permanentTagNames,
                      const std::vector<CollisionRule>& rules);
};

// Returns the colliders on these layers that overlap `shape`, in order of creation. May miss a collider that has moved
// more than a quarter of a unit since the last step.
std::vector<Collider*> FindColliders(const Shape& shape, Layers layers);
// Whether a collider on these layers covers the point.
bool HasColliderAt(Point position, Layers layers);

// Moves the bodies, then updates the areas. Does nothing while game time is paused.
void Step();
}  // namespace Physics
