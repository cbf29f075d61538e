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
        const GameConfig& t = Tuning();
        for (float walkDuration = t.EnemyAthlete2_StartSkill;; walkDuration = t.EnemyAthlete2_CooldownSkill) {
            co_await Seconds(walkDuration);
            Hold speedBoost = SpeedMove.Boost(SpeedMove.Base * t.EnemyAthlete2_SpeedMulSkill),
                 trailHold = ShowWhileHeld(*trail);
            co_await Seconds(t.EnemyAthlete2_DurationSkill);
            speedBoost.Release();
            trailHold.Release();
            isResting = true;
            Hold sweatHold = ShowWhileHeld(*sweat);
            co_await Seconds(t.EnemyAthlete2_TimeStopBreathing);
            isResting = false;
        }
    }

    bool isResting = false;
};
COMPONENT(EnemyAthlete2, Enemy)
