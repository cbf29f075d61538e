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
    Routine Appear() override {
        const GameConfig& t = Tuning();
        Point lanePosition =
            GetFreePositionAround(GetHeroPosition(), MathExtension::Random(0.f, t.EnemyRacing_SpawnPosYOffset));
        PlaceBesideHero(MathExtension::RandomBool() ? t.EnemyRacing_SpawnPosX.X : t.EnemyRacing_SpawnPosX.Y,
                        lanePosition.Y - GetHeroPosition().Y);
        content->SetActive(true);
        return Enemy::Appear();
    }
    Routine RunPastHero() override {
        const GameConfig& t = Tuning();
        SetStatus(HumanStatus::Move);
        for (float distance = 0; distance < t.EnemyRacing_MaxDistanceMove; co_await NextStep()) distance += StepAhead();
        Pool::Spawn(*eff_disapear, World::GetScene()).SetWorldPosition(Position());
        Log("Spawn Racing");
        Hide();
        co_await Seconds(t.EnemyRacing_DelayReSpawn);
        TelePort(Position());
    }
};
COMPONENT(EnemyRacing, Enemy)
