#include <cmath>

#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Flight.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

namespace {
// Makes an object bounce before it reaches the edge of the field. BounceAtViewEdge() does the same at the edge of the
// screen.
void BounceAtFieldEdge(Object& object) {
    constexpr float lookAhead = .8f;
    const Point position = object.WorldPosition();
    Vec direction = Direction::FromDegrees(object.Rotation);
    const Vec stepSideways{std::copysign(lookAhead, direction.X), 0};
    const Vec stepVertically{0, std::copysign(lookAhead, direction.Y)};
    if (Physics::HasColliderAt(position + stepSideways, LayerInt::Bound)) direction.X = -direction.X;
    if (Physics::HasColliderAt(position + stepVertically, LayerInt::Bound)) direction.Y = -direction.Y;
    object.Rotation = direction.AngleDegrees();
}

// Makes an object bounce off the edges of the field and of the visible area for as long as the object exists.
void KeepInsideFieldAndView(Object& object) {
    RunEveryStepUntilTrue(object, [&object] {
        BounceAtViewEdge(object);
        BounceAtFieldEdge(object);
        return KeepRunning;
    });
}
}  // namespace

// A boss that leaps onto the hero three times, rolls a freezing snowball that bounces off the edges, and breaks up the
// ground with rings of ice spikes.
class EnemyYetiBoss : public Boss {
public:
    // The marker and the blast of a leap, a snowball, and an ice spike.
    const Template *alertPrefab = nullptr, *skill1_explodeJump = nullptr, *skill2_ballEnergy = nullptr,
                   *skill3_explodePrefab = nullptr;
    Object* shootPos = nullptr;  // start of the snowball
    FIELDS(alertPrefab, skill1_explodeJump, skill2_ballEnergy, skill3_explodePrefab, shootPos)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = config.EnemyYetiBoss_Skill1_StartDelay,
             .Cooldown = config.EnemyYetiBoss_Skill1_Cooldown,
             .Action = [this] { return LeapRepeatedly(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = config.EnemyYetiBoss_Skill2_StartDelay,
             .Cooldown = config.EnemyYetiBoss_Skill2_Cooldown,
             .Animation = "Skill2",
             .OnStrike = [this] { RollSnowball(); }},
            {.FirstUseDelay = config.EnemyYetiBoss_Skill3_StartDelay,
             .Cooldown = config.EnemyYetiBoss_Skill3_Cooldown,
             .Action = [this] { return BreakUpGround(); },
             .CooldownStartsAfterSkill = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }

private:
    Routine LeapRepeatedly() {
        for (int i = 0; i < Tuning().EnemyYetiBoss_Skill1_AmountJump; i++) co_await LeapOntoTarget();
    }

    Routine LeapOntoTarget() {
        const GameConfig& config = Tuning();
        return Leap({.Marker = alertPrefab,
                     .Blast = skill1_explodeJump,
                     .DamageFactor = config.EnemyYetiBoss_Skill1_DmgExplodeJumpMul,
                     .Size = scale * config.EnemyYetiBoss_Skill1_SizeExplodeJumpMul,
                     .AirTime = config.EnemyYetiBoss_Skill1_DelayJump,
                     .JumpAnimation = "Skill1_Start",
                     .LandAnimation = "Skill1_End"});
    }

    // Returns the angle that is perpendicular to the direction of the target.
    float GetSidewaysAngle() const { return (GetTargetPosition() - shootPos->WorldPosition()).AngleDegrees() + 90; }

    // The snowball starts sideways, so that the target has time to see it before it bounces back from an edge.
    void RollSnowball() {
        Object& snowball = PlaceSnowball();
        SpreadFrost(snowball);
        snowball.Rotation = GetSidewaysAngle();
        FlyForward(snowball, Tuning().EnemyYetiBoss_Skill2_SpeedBall);
        KeepInsideFieldAndView(snowball);
    }

    // Places a snowball that damages targets by touch and explodes after some seconds.
    Object& PlaceSnowball() {
        const GameConfig& config = Tuning();
        const float touchDamageFactor = config.EnemyYetiBoss_Skill2_DmgBallMul;
        const float explosionDamageFactor = touchDamageFactor * config.EnemyYetiBoss_Skill2_ExplodeDmgMul;
        TNT& explosive = PlaceExplosive({.Prefab = skill2_ballEnergy,
                                         .Position = shootPos->WorldPosition(),
                                         .DamageFactor = explosionDamageFactor,
                                         .FuseTime = config.EnemyYetiBoss_Skill2_MaxTimeDurationBall,
                                         .Size = config.EnemyYetiBoss_Skill2_BallOriginSize,
                                         .TouchDamageFactor = touchDamageFactor,
                                         .Slow = GetFrostSlow()});
        return explosive.Owner();
    }

    static SlowData GetFrostSlow() {
        return MakeIcySlow(ObjectTag::Enemy, Tuning().EnemyYetiBoss_Skill2_SlowSpeedMul,
                           Tuning().EnemyYetiBoss_Skill2_SlowDuration);
    }

    // Makes the frost around a snowball slow its targets and spread beyond the snowball.
    static void SpreadFrost(Object& snowball) {
        Overlap& frost = *snowball.FindComponentInChildren<Overlap>();
        frost.Slow = GetFrostSlow();
        frost.Owner().Scale = {1, 1};
        const float duration = Tuning().EnemyYetiBoss_Skill2_StepPerScale;  // seconds, despite its name
        ScaleTo(frost.Owner(), Vec{1, 1} * GetFinalFrostScale(snowball), {.Seconds = duration});
    }

    // Returns the scale of the frost relative to the snowball, because the frost is a child of the snowball.
    static float GetFinalFrostScale(const Object& snowball) {
        const float snowballSize = snowball.Scale.X;
        const float frostSize = snowballSize + Tuning().EnemyYetiBoss_Skill2_ScaleAddedEachStep;
        return frostSize / snowballSize;
    }

    Routine BreakUpGround() {
        co_await PlayAnimation("Skill3_Start");
        co_await PlayAttackAnimation("Skill3", [this] { Run(SpawnIceSpikes(Position(), GetSidewaysAngle())); });
    }

    // Spawns rings of ice spikes around `center`, from the inside to the outside.
    Routine SpawnIceSpikes(Point center, float firstAngle) {
        const GameConfig& config = Tuning();
        for (int ring = 1; ring <= config.EnemyYetiBoss_Skill3_AmountExplodepPerRay; ring++) {
            const float radius = config.EnemyYetiBoss_Skill3_DistanceBtwExplode * float(ring);
            SpawnRingOfIceSpikes(center, radius, firstAngle);
            co_await Seconds(config.EnemyYetiBoss_Skill3_TimeBtwExplode);
        }
    }

    void SpawnRingOfIceSpikes(Point center, float radius, float firstAngle) {
        const int spikeCount = Tuning().EnemyYetiBoss_Skill3_AmountRay;
        for (int i = 0; i < spikeCount; i++) {
            const auto direction = Direction::FromDegrees(firstAngle + 360 * float(i) / float(spikeCount));
            SpawnIceSpike(center + direction * radius);
        }
    }

    void SpawnIceSpike(Point position) {
        Overlap* spike = TriggerBlast({.Area = skill3_explodePrefab,
                                       .Position = position,
                                       .DamageFactor = Tuning().EnemyYetiBoss_Skill3_DmgExplodeMul,
                                       .Size = Tuning().EnemyYetiBoss_Skill3_SizeExplodeMul});
        // Heroes become immune for a moment after a hit by an enemy, but not after a hit by a hero. So the spikes
        // pretend to belong to a hero, and several of them can strike the same target.
        spike->Agent = ObjectTag::Hero;
    }
};
COMPONENT(EnemyYetiBoss, Boss);
