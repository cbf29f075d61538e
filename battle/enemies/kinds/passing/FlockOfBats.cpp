// A flock of bats that cross the screen together.
#include "battle/enemies/kinds/passing/FlockOfBats.h"

#include "battle/enemies/kinds/passing/EnemyBat.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"

COMPONENT(FlockOfBats);

namespace {
// A bat that flies in a straight line, over all obstacles.
class FlyingBat : public EnemyBat {
public:
    void StartFlight(const EnemyEntity& stats, const FlockOfBats::BatParams& params, float speed) {
        Entity = &stats;
        StartNewLife();  // loads the stats, which the following lines change
        if (params.Health) Hp = MaxHp = *params.Health;
        if (params.Damage) Dmg.Base = BodyDamage = *params.Damage;
        SpeedMove.Base = speed;
        direction = params.FlightDirection;
        wasVisible = false;
    }

protected:
    bool ShouldStepBackFromTarget() const override { return false; }
    void StartNextAction() override {
        Owner().Position += direction * (SpeedMove * Time::Delta());
        FaceTowards(direction.X);
        SetStatus(HumanStatus::Move);
        DespawnWhenOutOfView();
    }

private:
    void DespawnWhenOutOfView() {
        constexpr float maxDistanceToHero = 40;
        const bool isVisible = Camera::GetCurrent()->GetVisibleArea().Contains(Position());
        const bool hasLeftView = wasVisible && !isVisible;
        if (hasLeftView || GetDistanceToTarget() > maxDistanceToHero) Despawn();
        else if (isVisible) wasVisible = true;
    }

    Vec direction;
    bool wasVisible = false;
};
COMPONENT(FlyingBat, EnemyBat);
}  // namespace

void FlockOfBats::ReleaseBats(const BatParams& params) {
    for (int i = 0; i < BatCount(); i++) SpawnBat(params);
    Pool::Release(Owner());
}

void FlockOfBats::SpawnBat(const BatParams& params) {
    auto& bat = *Pool::Spawn<FlyingBat>(*enemyBatPrefab, World::GetScene());
    bat.Owner().SetWorldPosition(GetRandomSpawnPosition());
    bat.StartFlight(Base::Enemy[enemyId], params, moveSpeed);
}

Point FlockOfBats::GetRandomSpawnPosition() const {
    return Owner().WorldPosition() + GetGameplayRandomStream().NextPointInUnitCircle() * circleRadius;
}
