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
        const float angle = (GetTargetPosition() - Position()).AngleDegrees();
        Ref<BulletEnemy> restingBall = Shoot({.Bullet = soccerBallPrefab,
                                              .Origin = soccerSpawnPoint->WorldPosition(),
                                              .Angle = angle,
                                              .DamageFactor = Tuning().EnemySoccerBall_DmgSoccerBallMul,
                                              .Speed = 0});
        co_await Seconds(Tuning().EnemySoccerBall_TimeWaitForShootBall);
        if (restingBall) restingBall->Fly(angle, Tuning().EnemySoccerBall_SpeedSoccerBall);
    }
};
COMPONENT(EnemySoccerBall, Enemy);
