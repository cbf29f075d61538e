#include "battle/enemies/Enemy.h"
#include "save/Tuning.h"

// Puts the ball before his foot, and kicks it to where the hero was.
class EnemySoccerBall : public Enemy {
public:
    const Template* soccerBallPrefab = nullptr;
    Object* soccerSpawnPoint = nullptr;
    FIELDS(soccerBallPrefab, soccerSpawnPoint)

protected:
    void AttackEvent() override { Run(Kick()); }

private:
    Routine Kick() {
        const GameConfig& t = Tuning();
        float degrees = (GetTargetPosition() - Position()).AngleDegrees();
        Ref<BulletEnemy> ball =
            Shoot(soccerBallPrefab, soccerSpawnPoint->WorldPosition(), degrees, t.EnemySoccerBall_DmgSoccerBallMul, 0);
        co_await Seconds(t.EnemySoccerBall_TimeWaitForShootBall);
        if (ball) ball->Fly(degrees, t.EnemySoccerBall_SpeedSoccerBall);
    }
};
COMPONENT(EnemySoccerBall, Enemy)
