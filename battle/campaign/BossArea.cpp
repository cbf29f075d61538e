#include "battle/campaign/BossArea.h"

#include "battle/fight/Layers.h"
#include "battle/map/Scenery.h"
#include "engine/world/Pool.h"

static void RemoveScenery(Point center, Vec size, const Template& effect) {
    for (Collider* obstacle : Physics::FindColliders(Shape::MakeBox(center, size), Obstacles)) {
        Object* prop = Scenery::FindPropContaining(obstacle->Owner());
        const bool isVisibleProp = prop && prop->IsActive();  // a prop with several colliders may already be removed
        if (isVisibleProp) {
            Pool::Spawn(effect, World::GetScene()).SetWorldPosition(prop->WorldPosition());
            Pool::Release(*prop);
        }
    }
}

void ClearSceneryAlongFence(Point areaCenter, Vec areaSize, const Template& removalEffect) {
    // Clears a path inside of the fence, so that the boss can follow the hero everywhere. Otherwise, the hero could
    // escape through gaps between the scenery and the fence that are too narrow for the boss.
    const Vec verticalPathSize{MaxBossWidth, areaSize.Y};
    const Vec horizontalPathSize{areaSize.X, MaxBossWidth};
    const Vec toRightPath{areaSize.X / 2 - MaxBossWidth / 2, 0};
    const Vec toUpperPath{0, areaSize.Y / 2 - MaxBossWidth / 2};
    for (float side : {-1.f, 1.f}) {
        RemoveScenery(areaCenter + side * toRightPath, verticalPathSize, removalEffect);
        RemoveScenery(areaCenter + side * toUpperPath, horizontalPathSize, removalEffect);
    }

    // Removes the scenery below the lower side of the fence that is tall enough to hide it.
    constexpr float maxSceneryHeight = 5;
    const Vec toSceneryBelow{0, areaSize.Y * .5f + maxSceneryHeight / 2};
    RemoveScenery(areaCenter - toSceneryBelow, {areaSize.X, maxSceneryHeight}, removalEffect);
}
