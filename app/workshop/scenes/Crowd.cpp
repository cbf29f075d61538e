// A component that fills a test scene with objects.
#include "battle/fight/Layers.h"
#include "engine/base/RandomStream.h"
#include "engine/physics/Physics.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
// Spawns `Count` objects from the template `Member` at random free positions around this object, between `MinDistance`
// and `MaxDistance`.
class Crowd : public Component {
public:
    const Template* Member = nullptr;
    int Count = 300;
    float MinDistance = 4, MaxDistance = 14;
    FIELDS(Member, Count, MinDistance, MaxDistance)

private:
    void OnStart() override {
        for (int i = 0; i < Count; i++) {
            const Point position = DrawFreePosition();
            Pool::Spawn(*Member, World::GetScene()).Position = position;
        }
    }
    // Draws random positions until one of them is free. Returns the last one if all of many positions are occupied.
    Point DrawFreePosition() const {
        constexpr int maxAttempts = 1000;
        Point position;
        bool isFree = false;
        for (int attempt = 0; attempt < maxAttempts && !isFree; attempt++) {
            const Vec offset = GetGameplayRandomStream().NextPointInUnitCircle() * MaxDistance;
            position = Owner().Position + offset;
            isFree = offset.Length() >= MinDistance && !Physics::HasColliderAt(position, LayerInt::Object);
        }
        return position;
    }
};
COMPONENT(Crowd);
}  // namespace
