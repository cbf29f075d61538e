#include "battle/enemies/Enemy.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// An enemy that sprints for a while and then has to stand still.
class EnemyAthlete2 : public Enemy {
public:
    Object *trail = nullptr, *sweat = nullptr;  // effects while it sprints and while it rests
    FIELDS(trail, sweat)

    void Set() override {
        isResting = false;
        Enemy::Set();
        RunParallelAction(SprintRepeatedly());
    }

protected:
    bool HasMove() const override { return !isResting && Enemy::HasMove(); }

private:
    Routine SprintRepeatedly() {
        const GameConfig& config = Tuning();
        co_await Seconds(config.EnemyAthlete2_StartSkill);
        for (;;) {
            Hold speedBoost = SpeedMove.AddBoost(SpeedMove.Base * config.EnemyAthlete2_SpeedMulSkill);
            Hold trailHold = ShowTemporarily(*trail);
            co_await Seconds(config.EnemyAthlete2_DurationSkill);
            speedBoost.Release();
            trailHold.Release();
            isResting = true;
            Hold sweatHold = ShowTemporarily(*sweat);
            co_await Seconds(config.EnemyAthlete2_TimeStopBreathing);
            isResting = false;
            sweatHold.Release();
            co_await Seconds(config.EnemyAthlete2_CooldownSkill);
        }
    }

    bool isResting = false;
};
COMPONENT(EnemyAthlete2, Enemy)
