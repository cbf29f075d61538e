#include "battle/enemies/kinds/passing/FlockOfBats.h"

#include "battle/enemies/kinds/passing/EnemyBat.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"

COMPONENT(FlockOfBats)

namespace {
// Flies straight on, over all that stands in its way.
class FlyingBat : public EnemyBat {
public:
    void SetMove(Direction towards) {
        way = towards;
        isOnScreen = false;
    }

protected:
    bool ShouldStepBack() const override { return false; }
    void ChooseAction() override {
        constexpr float lost = 40;  // so far from the hero it will never be seen
        Owner().Position += way * (SpeedMove * Time::Delta());
        FaceTowards(way.X);
        SetStatus(HumanStatus::Move);
        bool seen = Camera::S()->GetVisibleArea().Contains(Position());
        if ((isOnScreen && !seen) || GetDistanceToTarget() > lost) return Despawn();
        isOnScreen |= seen;
    }

private:
    Vec way;
    bool isOnScreen = false;  // since it has set out
};
COMPONENT(FlyingBat, EnemyBat)
}  // namespace

void FlockOfBats::SetMove(Direction direction, float hp, float damage) {
    for (int i = 0; i < batNumber; i++) {
        auto& bat = *Pool::Spawn<FlyingBat>(*enemyBatPrefab, World::GetScene());
        bat.Entity = &Base::Enemy[enemyId];
        bat.Owner().SetWorldPosition(Owner().WorldPosition() + WorldRandom().NextPointInCircle() * circleRadius);
        bat.Set();
        bat.SpeedMove.Base = moveSpeed;
        if (hp > 0) bat.MaxHp = bat.Hp = hp;
        if (damage > 0) bat.Dmg.Base = bat.BodyDamage = damage;
        bat.SetMove(direction);
    }
    Pool::Release(Owner());
}
