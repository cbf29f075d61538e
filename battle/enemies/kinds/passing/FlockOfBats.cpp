// Spawns several bats that fly across the screen together.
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
    void Appear(const EnemyEntity& stats, Point position) {
        Entity = &stats;
        Owner().SetWorldPosition(position);
        Set();
    }
    void StartFlight(Direction newDirection, float speed) {
        direction = newDirection;
        SpeedMove.Base = speed;
        wasVisible = false;
    }
    void SetHealth(float hp) {
        MaxHp = hp;
        Hp = hp;
    }
    void SetDamage(float damage) {
        Dmg.Base = damage;
        BodyDamage = damage;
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

void FlockOfBats::SetMove(Direction direction, std::optional<float> hp, std::optional<float> damage) {
    for (int i = 0; i < batNumber; i++) SpawnBat(direction, hp, damage);
    Pool::Release(Owner());  // the bats are independent of the flock
}

void FlockOfBats::SpawnBat(Direction direction, std::optional<float> hp, std::optional<float> damage) {
    auto& bat = *Pool::Spawn<FlyingBat>(*enemyBatPrefab, World::GetScene());
    const EnemyEntity& defaultStats = Base::Enemy[enemyId];
    bat.Appear(defaultStats, GetRandomSpawnPosition());  // also sets the usual health, damage and speed
    if (hp) bat.SetHealth(*hp);
    if (damage) bat.SetDamage(*damage);
    bat.StartFlight(direction, moveSpeed);
}

Point FlockOfBats::GetRandomSpawnPosition() const {
    return Owner().WorldPosition() + GetGameplayRandomStream().NextPointInUnitCircle() * circleRadius;
}
