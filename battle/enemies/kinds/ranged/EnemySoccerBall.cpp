#include "battle/enemies/Enemy.h"
#include "save/Tuning.h"

// An enemy that places a ball on the ground and kicks it after a moment. The ball flies towards the position that the
// hero had when the ball was placed.
class EnemySoccerBall : public Enemy {
public:
    const Template* soccerBallPrefab = nullptr;
    Object* soccerSpawnPoint = nullptr;
    FIELDS(soccerBallPrefab, soccerSpawnPoint)

protected:
    void AttackEvent() override { Run(Kick()); }

private:
    Routine Kick() {
        const GameConfig& config = Tuning();
        float angle = (GetTargetPosition() - Position()).AngleDegrees();
        Ref<BulletEnemy> ball = Shoot(soccerBallPrefab, soccerSpawnPoint->WorldPosition(), angle,
                                      config.EnemySoccerBall_DmgSoccerBallMul, 0);
        co_await Seconds(config.EnemySoccerBall_TimeWaitForShootBall);
        if (ball) ball->Fly(angle, config.EnemySoccerBall_SpeedSoccerBall);
    }
};
COMPONENT(EnemySoccerBall, Enemy)
