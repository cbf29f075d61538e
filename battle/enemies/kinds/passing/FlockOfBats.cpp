#include "battle/enemies/kinds/passing/FlockOfBats.h"

#include "battle/enemies/kinds/passing/EnemyBat.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"

COMPONENT(FlockOfBats)

namespace {
// A bat that flies in a straight line, over all obstacles.
class FlyingBat : public EnemyBat {
public:
    void SetMove(Direction newDirection) {
        direction = newDirection;
        wasVisible = false;
    }

protected:
    bool ShouldStepBackFromHero() const override { return false; }
    void StartNextAction() override {
        constexpr float maxDistance = 40;  // distance to the hero at which a bat despawns
        Owner().Position += direction * (SpeedMove * Time::Delta());
        FaceTowards(direction.X);
        SetStatus(HumanStatus::Move);
        bool isVisible = Camera::GetCurrent()->GetVisibleArea().Contains(Position());
        if ((wasVisible && !isVisible) || GetDistanceToTarget() > maxDistance) return Despawn();
        wasVisible |= isVisible;
    }

private:
    Vec direction;
    bool wasVisible = false;
};
COMPONENT(FlyingBat, EnemyBat)
}  // namespace

void FlockOfBats::SetMove(Direction direction, float hp, float damage) {
    for (int i = 0; i < batNumber; i++) {
        auto& bat = *Pool::Spawn<FlyingBat>(*enemyBatPrefab, World::GetScene());
        bat.Entity = &Base::Enemy[enemyId];
        bat.Owner().SetWorldPosition(Owner().WorldPosition() +
                                     GetGameplayRandom().NextPointInUnitCircle() * circleRadius);
        bat.Set();
        bat.SpeedMove.Base = moveSpeed;
        if (hp > 0) bat.MaxHp = bat.Hp = hp;
        if (damage > 0) bat.Dmg.Base = bat.BodyDamage = damage;
        bat.SetMove(direction);
    }
    Pool::Release(Owner());
}
