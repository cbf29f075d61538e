#include "battle/enemies/DangerSign.h"
#include "battle/enemies/kinds/passing/PassingEnemy.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/Log.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// A racing car that drives past the hero and returns after some seconds.
class EnemyRacing : public PassingEnemy {
public:
    const Template* eff_disapear = nullptr;
    FIELDS(eff_disapear)

protected:
    Routine PlaySpawnAnimation() override {
        const float offsetY = GetRandomLaneOffset();
        PlaceBesideHero(GetRandomStartOffset(), offsetY);
        content->SetActive(true);
        return Enemy::PlaySpawnAnimation();
    }
    Routine RunPastHero() override {
        co_await DriveForward();
        Disappear();
        co_await Seconds(Tuning().EnemyRacing_DelayReSpawn);
        Reappear();  // PlaySpawnAnimation() places the car on the next lane
    }

private:
    Routine DriveForward() {
        ScopedHold dangerSign = ShowDangerSign(*this, /*isAlwaysUrgent=*/true);
        SetStatus(HumanStatus::Move);
        float drivenDistance = 0;
        while (drivenDistance < Tuning().EnemyRacing_MaxDistanceMove) {
            drivenDistance += StepForward();
            co_await NextStep();
        }
    }

    // Chooses a random lane for the car and returns its vertical offset from the hero. Negative = below the hero.
    float GetRandomLaneOffset() const {
        const float maxDistance = Tuning().EnemyRacing_SpawnPosYOffset;
        const float distance = MathExtension::Random(0.f, maxDistance);
        const Point lanePosition = GetFreePositionAround(GetHeroPosition(), distance);
        return lanePosition.Y - GetHeroPosition().Y;
    }

    // Returns the horizontal offset from the hero at which the car appears, on a random side.
    static float GetRandomStartOffset() {
        const auto [leftOffset, rightOffset] = Tuning().EnemyRacing_SpawnPosX;
        return MathExtension::RandomBool() ? leftOffset : rightOffset;
    }

    void Disappear() {
        Pool::Spawn(*eff_disapear, World::GetScene()).SetWorldPosition(Position());
        Log("Spawn Racing");
        Hide();
    }
};
COMPONENT(EnemyRacing, Enemy);
