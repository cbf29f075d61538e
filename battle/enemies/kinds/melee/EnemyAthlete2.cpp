#include "battle/enemies/Enemy.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// Sprints for a while, and then has to catch his breath.
class EnemyAthlete2 : public Enemy {
public:
    Object *trail = nullptr, *sweat = nullptr;  // seen while he sprints, and while he stands
    FIELDS(trail, sweat)

    void Set() override {
        isBreathing = false;
        Enemy::Set();
        RunParallelAction(Sprinting());
    }

protected:
    bool HasMove() const override { return !isBreathing && Enemy::HasMove(); }

private:
    Routine Sprinting() {
        const GameConfig& t = Tuning();
        for (float walks = t.EnemyAthlete2_StartSkill;; walks = t.EnemyAthlete2_CooldownSkill) {
            co_await Seconds(walks);
            Hold faster = SpeedMove.Boost(SpeedMove.Base * t.EnemyAthlete2_SpeedMulSkill), dust = ShowWhileHeld(*trail);
            co_await Seconds(t.EnemyAthlete2_DurationSkill);
            faster.Release();
            dust.Release();
            isBreathing = true;
            Hold drops = ShowWhileHeld(*sweat);
            co_await Seconds(t.EnemyAthlete2_TimeStopBreathing);
            isBreathing = false;
        }
    }

    bool isBreathing = false;
};
COMPONENT(EnemyAthlete2, Enemy)
