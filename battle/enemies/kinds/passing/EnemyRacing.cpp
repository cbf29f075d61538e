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
        const GameConfig& config = Tuning();
        Point lanePosition =
            GetFreePositionAround(GetHeroPosition(), MathExtension::Random(0.f, config.EnemyRacing_SpawnPosYOffset));
        PlaceBesideHero(MathExtension::RandomBool() ? config.EnemyRacing_SpawnPosX.X : config.EnemyRacing_SpawnPosX.Y,
                        lanePosition.Y - GetHeroPosition().Y);
        content->SetActive(true);
        return Enemy::PlaySpawnAnimation();
    }
    Routine RunPastHero() override {
        const GameConfig& config = Tuning();
        SetStatus(HumanStatus::Move);
        float distance = 0;
        while (distance < config.EnemyRacing_MaxDistanceMove) {
            distance += StepForward();
            co_await NextStep();
        }
        Pool::Spawn(*eff_disapear, World::GetScene()).SetWorldPosition(Position());
        Log("Spawn Racing");
        Hide();
        co_await Seconds(config.EnemyRacing_DelayReSpawn);
        TelePort(Position());
    }
};
COMPONENT(EnemyRacing, Enemy)
