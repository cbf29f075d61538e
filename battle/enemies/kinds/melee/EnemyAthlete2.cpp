#include "battle/enemies/Enemy.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// An enemy that sprints for a while and then has to stand still.
class EnemyAthlete2 : public Enemy {
public:
    Object *trail = nullptr, *sweat = nullptr;  // effects while it sprints and while it rests
    FIELDS(trail, sweat)

    void StartNewLife() override {
        isResting = false;
        Enemy::StartNewLife();
        RunParallelAction(SprintRepeatedly());
    }

protected:
    bool HasMove() const override { return !isResting && Enemy::HasMove(); }

private:
    Routine SprintRepeatedly() {
        co_await Seconds(Tuning().EnemyAthlete2_StartSkill);
        for (;;) {
            co_await Sprint();
            co_await Rest();
            co_await Seconds(Tuning().EnemyAthlete2_CooldownSkill);
        }
    }

    Routine Sprint() {
        ScopedHold speedBoost = SpeedMove.AddTemporarily(SpeedMove.Base * Tuning().EnemyAthlete2_SpeedMulSkill);
        ScopedHold trailHold = ShowTemporarily(*trail);
        co_await Seconds(Tuning().EnemyAthlete2_DurationSkill);
    }

    Routine Rest() {
        isResting = true;
        ScopedHold sweatHold = ShowTemporarily(*sweat);
        co_await Seconds(Tuning().EnemyAthlete2_TimeStopBreathing);
        isResting = false;
    }

    bool isResting = false;
};
COMPONENT(EnemyAthlete2, Enemy);
