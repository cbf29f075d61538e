#include <cmath>

#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Flight.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

namespace {
// Turns back what is about to fly into the edge of the field.
void BounceAtEdge(Object& o) {
    constexpr float ahead = .8f;
    Point here = o.WorldPosition();
    Vec way = Direction::FromDegrees(o.Rotation);
    if (Physics::IsBlocked(here + Vec{std::copysign(ahead, way.X), 0}, LayerInt::Bound)) way.X = -way.X;
    if (Physics::IsBlocked(here + Vec{0, std::copysign(ahead, way.Y)}, LayerInt::Bound)) way.Y = -way.Y;
    o.Rotation = way.AngleDegrees();
}
}  // namespace

// Leaps onto the hero three times in a row, rolls a freezing snowball that comes back from the edges, and lets ice
// break out of the ground in long lines, of which none leads to the hero.
class EnemyYetiBoss : public Boss {
public:
    const Template *alertPrefab = nullptr, *skill1_explodeJump = nullptr, *skill2_ballEnergy = nullptr,
                   *skill3_explodePrefab = nullptr;
    Object* shootPos = nullptr;
    FIELDS(alertPrefab, skill1_explodeJump, skill2_ballEnergy, skill3_explodePrefab, shootPos)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.FirstDelay = t.EnemyYetiBoss_Skill1_StartDelay,
             .Cooldown = t.EnemyYetiBoss_Skill1_Cooldown,
             .Action = [this] { return Pounce(); },
             .CooldownStartsAtEnd = true},
            {.FirstDelay = t.EnemyYetiBoss_Skill2_StartDelay,
             .Cooldown = t.EnemyYetiBoss_Skill2_Cooldown,
             .Action = [this] { return PlayAttack("Skill2", [this] { RollBall(); }); }},
            {.FirstDelay = t.EnemyYetiBoss_Skill3_StartDelay,
             .Cooldown = t.EnemyYetiBoss_Skill3_Cooldown,
             .Action = [this] { return Stamp(); },
             .CooldownStartsAtEnd = true},
        };
    }
    void OnAnnouncementEnded() override {}  // his first skills have drawn nearer meanwhile
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }

private:
    Routine Pounce() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.EnemyYetiBoss_Skill1_AmountJump; i++)
            co_await Leap({.Marker = alertPrefab,
                           .Blast = skill1_explodeJump,
                           .DamageFactor = t.EnemyYetiBoss_Skill1_DmgExplodeJumpMul,
                           .Size = scale * t.EnemyYetiBoss_Skill1_SizeExplodeJumpMul,
                           .AirTime = t.EnemyYetiBoss_Skill1_DelayJump,
                           .JumpAnimation = "Skill1_Start",
                           .LandAnimation = "Skill1_End"});
    }

    float Aside() const { return (GetTargetPosition() - shootPos->WorldPosition()).AngleDegrees() + 90; }

    void RollBall() {
        const GameConfig& t = Tuning();
        TNT& ball = PlaceBomb({.Bomb = skill2_ballEnergy,
                               .Position = shootPos->WorldPosition(),
                               .DamageFactor = t.EnemyYetiBoss_Skill2_DmgBallMul * t.EnemyYetiBoss_Skill2_ExplodeDmgMul,
                               .FuseTime = t.EnemyYetiBoss_Skill2_MaxTimeDurationBall,
                               .Size = t.EnemyYetiBoss_Skill2_BallOriginSize,
                               .TouchDamageFactor = t.EnemyYetiBoss_Skill2_DmgBallMul});
        Object& o = ball.Owner();
        ball.Slow = {.Agent = ObjectTag::Enemy,
                     .Percent = t.EnemyYetiBoss_Skill2_SlowSpeedMul,
                     .Duration = t.EnemyYetiBoss_Skill2_SlowDuration,
                     .IsColor = true};
        SpreadFrost(ball);
        o.Rotation = Aside();
        FlyForward(o, t.EnemyYetiBoss_Skill2_SpeedBall);
        RunEveryStep(o, [&o] {
            BounceAtViewEdge(o);
            BounceAtEdge(o);
            return false;
        });
    }

    // The frost around it reaches farther than the ball itself.
    static void SpreadFrost(TNT& ball) {
        const GameConfig& t = Tuning();
        float size = ball.Owner().Scale.X;
        Overlap& frost = *ball.Owner().FindInChildren<Overlap>();
        frost.Slow = ball.Slow;
        frost.Owner().Scale = {1, 1};
        float wider = (size + t.EnemyYetiBoss_Skill2_ScaleAddedEachStep) / size;
        ScaleTo(frost.Owner(), Vec{1, 1} * wider, {.Seconds = t.EnemyYetiBoss_Skill2_StepPerScale});
    }

    Routine Stamp() {
        co_await sa->Play("Skill3_Start");
        co_await PlayAttack("Skill3", [this] { Run(BreakIce(Position(), Aside())); });
    }

    Routine BreakIce(Point middle, float degrees) {
        const GameConfig& t = Tuning();
        for (int step = 1; step <= t.EnemyYetiBoss_Skill3_AmountExplodepPerRay; step++) {
            for (int ray = 0; ray < t.EnemyYetiBoss_Skill3_AmountRay; ray++) {
                auto way = Direction::FromDegrees(degrees + 360 * float(ray) / float(t.EnemyYetiBoss_Skill3_AmountRay));
                Overlap* spikes = TriggerBlast(
                    skill3_explodePrefab, middle + way * (t.EnemyYetiBoss_Skill3_DistanceBtwExplode * float(step)),
                    t.EnemyYetiBoss_Skill3_DmgExplodeMul, t.EnemyYetiBoss_Skill3_SizeExplodeMul);
                spikes->Agent = ObjectTag::Hero;  // felt like a rival's blow: no moment of immunity follows
            }
            co_await Seconds(t.EnemyYetiBoss_Skill3_TimeBtwExplode);
        }
    }
};
COMPONENT(EnemyYetiBoss, Boss)
