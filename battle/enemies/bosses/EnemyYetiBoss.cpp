#include <cmath>

#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Flight.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

namespace {
// Makes an object bounce before it reaches the edge of the field.
void BounceAtFieldEdge(Object& object) {
    constexpr float lookAhead = .8f;
    Point position = object.WorldPosition();
    Vec direction = Direction::FromDegrees(object.Rotation);
    if (Physics::HasColliderAt(position + Vec{std::copysign(lookAhead, direction.X), 0}, LayerInt::Bound))
        direction.X = -direction.X;
    if (Physics::HasColliderAt(position + Vec{0, std::copysign(lookAhead, direction.Y)}, LayerInt::Bound))
        direction.Y = -direction.Y;
    object.Rotation = direction.AngleDegrees();
}
}  // namespace

// A boss that leaps onto the hero three times, rolls a freezing snowball that bounces off the edges, and breaks up the
// ground with lines of ice spikes.
class EnemyYetiBoss : public Boss {
public:
    const Template *alertPrefab = nullptr, *skill1_explodeJump = nullptr, *skill2_ballEnergy = nullptr,
                   *skill3_explodePrefab = nullptr;
    Object* shootPos = nullptr;
    FIELDS(alertPrefab, skill1_explodeJump, skill2_ballEnergy, skill3_explodePrefab, shootPos)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstDelay = config.EnemyYetiBoss_Skill1_StartDelay,
             .Cooldown = config.EnemyYetiBoss_Skill1_Cooldown,
             .Action = [this] { return LeapRepeatedly(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = config.EnemyYetiBoss_Skill2_StartDelay,
             .Cooldown = config.EnemyYetiBoss_Skill2_Cooldown,
             .Action = [this] { return PlayAttackAnimation("Skill2", [this] { RollBall(); }); }},
            {.FirstDelay = config.EnemyYetiBoss_Skill3_StartDelay,
             .Cooldown = config.EnemyYetiBoss_Skill3_Cooldown,
             .Action = [this] { return BreakUpGround(); },
             .CooldownStartsAtEnd = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }

private:
    Routine LeapRepeatedly() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.EnemyYetiBoss_Skill1_AmountJump; i++)
            co_await Leap({.Marker = alertPrefab,
                           .Blast = skill1_explodeJump,
                           .DamageFactor = config.EnemyYetiBoss_Skill1_DmgExplodeJumpMul,
                           .Size = scale * config.EnemyYetiBoss_Skill1_SizeExplodeJumpMul,
                           .AirTime = config.EnemyYetiBoss_Skill1_DelayJump,
                           .JumpAnimation = "Skill1_Start",
                           .LandAnimation = "Skill1_End"});
    }

    float GetSidewaysAngle() const { return (GetTargetPosition() - shootPos->WorldPosition()).AngleDegrees() + 90; }

    void RollBall() {
        const GameConfig& config = Tuning();
        TNT& ball = PlaceBomb(
            {.Bomb = skill2_ballEnergy,
             .Position = shootPos->WorldPosition(),
             .DamageFactor = config.EnemyYetiBoss_Skill2_DmgBallMul * config.EnemyYetiBoss_Skill2_ExplodeDmgMul,
             .FuseTime = config.EnemyYetiBoss_Skill2_MaxTimeDurationBall,
             .Size = config.EnemyYetiBoss_Skill2_BallOriginSize,
             .TouchDamageFactor = config.EnemyYetiBoss_Skill2_DmgBallMul});
        Object& object = ball.Owner();
        ball.Slow = {.Agent = ObjectTag::Enemy,
                     .Percent = config.EnemyYetiBoss_Skill2_SlowSpeedMul,
                     .Duration = config.EnemyYetiBoss_Skill2_SlowDuration,
                     .IsColor = true};
        SpreadFrost(ball);
        object.Rotation = GetSidewaysAngle();
        FlyForward(object, config.EnemyYetiBoss_Skill2_SpeedBall);
        RunEveryStep(object, [&object] {
            BounceAtViewEdge(object);
            BounceAtFieldEdge(object);
            return KeepRunning;
        });
    }

    // Makes the frost area grow until it is larger than the snowball.
    static void SpreadFrost(TNT& ball) {
        const GameConfig& config = Tuning();
        float size = ball.Owner().Scale.X;
        Overlap& frost = *ball.Owner().FindComponentInChildren<Overlap>();
        frost.Slow = ball.Slow;
        frost.Owner().Scale = {1, 1};
        float scaleFactor = (size + config.EnemyYetiBoss_Skill2_ScaleAddedEachStep) / size;
        ScaleTo(frost.Owner(), Vec{1, 1} * scaleFactor, {.Seconds = config.EnemyYetiBoss_Skill2_StepPerScale});
    }

    Routine BreakUpGround() {
        co_await PlayAnimation("Skill3_Start");
        co_await PlayAttackAnimation("Skill3", [this] { Run(SpawnIceSpikes(Position(), GetSidewaysAngle())); });
    }

    Routine SpawnIceSpikes(Point center, float degrees) {
        const GameConfig& config = Tuning();
        for (int step = 1; step <= config.EnemyYetiBoss_Skill3_AmountExplodepPerRay; step++) {
            for (int ray = 0; ray < config.EnemyYetiBoss_Skill3_AmountRay; ray++) {
                auto direction =
                    Direction::FromDegrees(degrees + 360 * float(ray) / float(config.EnemyYetiBoss_Skill3_AmountRay));
                Overlap* spikes =
                    TriggerBlast(skill3_explodePrefab,
                                 center + direction * (config.EnemyYetiBoss_Skill3_DistanceBtwExplode * float(step)),
                                 config.EnemyYetiBoss_Skill3_DmgExplodeMul, config.EnemyYetiBoss_Skill3_SizeExplodeMul);
                // Unlike hits by enemies, hits by heroes do not make the target immune.
                spikes->Agent = ObjectTag::Hero;
            }
            co_await Seconds(config.EnemyYetiBoss_Skill3_TimeBtwExplode);
        }
    }
};
COMPONENT(EnemyYetiBoss, Boss)
