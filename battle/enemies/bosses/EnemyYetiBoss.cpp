#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/YetiBossSettings.h"
#include "battle/fight/Flight.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"

// A boss that leaps onto the hero three times, rolls a freezing snowball that bounces off the edges, and breaks up the
// ground with rings of ice spikes.
class EnemyYetiBoss : public Boss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.LeapsFirstDelay(),
             .Cooldown = settings.LeapsCooldown(),
             .Action = [this] { return LeapRepeatedly(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = settings.SnowballFirstDelay(),
             .Cooldown = settings.SnowballCooldown(),
             .Animation = "Skill2",
             .OnStrike = [this] { RollSnowball(); }},
            {.FirstUseDelay = settings.SpikesFirstDelay(),
             .Cooldown = settings.SpikesCooldown(),
             .Action = [this] { return BreakUpGround(); },
             .CooldownStartsAfterSkill = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }

private:
    Routine LeapRepeatedly() {
        for (int i = 0; i < settings.LeapCount(); i++) co_await LeapOntoTarget();
    }

    Routine LeapOntoTarget() {
        return Leap({.Marker = settings.LeapMarker(),
                     .Blast = settings.LandingBlast(),
                     .DamageFactor = settings.LandingDamageFactor(),
                     .Size = scale * settings.LandingSize(),
                     .AirTime = settings.LeapAirTime(),
                     .JumpAnimation = "Skill1_Start",
                     .LandAnimation = "Skill1_End"});
    }

    // Returns the angle at a right angle to the direction of the target.
    float GetSidewaysAngle() const {
        return (GetTargetPosition() - settings.Hand()->WorldPosition()).AngleDegrees() + 90;
    }

    // The snowball starts sideways, so that the target has time to see it before it bounces back from an edge.
    void RollSnowball() {
        Object& snowball = PlaceSnowball();
        SpreadFrost(snowball);
        snowball.Rotation = GetSidewaysAngle();
        FlyForward(snowball, settings.SnowballSpeed());
        RunEveryStep(snowball, [&snowball] {
            BounceAtViewEdge(snowball);
            BounceAtFieldEdge(snowball);
        });
    }

    // Places a snowball that damages targets by touch and explodes after some seconds.
    Object& PlaceSnowball() {
        const float touchDamageFactor = settings.SnowballTouchDamageFactor();
        const float explosionDamageFactor = touchDamageFactor * settings.SnowballExplosionFactor();
        TNT& explosive = PlaceExplosive({.Prefab = settings.Snowball(),
                                         .Position = settings.Hand()->WorldPosition(),
                                         .DamageFactor = explosionDamageFactor,
                                         .FuseTime = settings.SnowballFuseTime(),
                                         .Size = settings.SnowballSize(),
                                         .TouchDamageFactor = touchDamageFactor,
                                         .Slow = GetFrostSlow()});
        return explosive.Owner();
    }

    SlowData GetFrostSlow() const {
        return MakeIcySlow(ObjectTag::Enemy, settings.FrostSlowdownFraction(), settings.FrostSlowDuration());
    }

    // Makes the frost around a snowball slow its targets and spread beyond the snowball. The frost is a child of the
    // snowball, so its scale is relative to that of the snowball.
    void SpreadFrost(Object& snowball) const {
        const float snowballSize = snowball.Scale.X, finalFrostSize = snowballSize + settings.FrostGrowth();
        Overlap& frost = *snowball.FindComponentInChildren<Overlap>();
        frost.Slow = GetFrostSlow();
        frost.Owner().Scale = {1, 1};
        ScaleTo(frost.Owner(), Vec{1, 1} * (finalFrostSize / snowballSize),
                {.Seconds = settings.FrostGrowthDuration()});
    }

    // The first spike of each ring is at a right angle to the target. With six spikes, the target is between two of
    // them, so a player who stands still is not hit.
    Routine BreakUpGround() {
        co_await PlayAnimation("Skill3_Start");
        co_await PlayAttackAnimation("Skill3", [this] { Run(SpawnIceSpikes(Position(), GetSidewaysAngle())); });
    }

    // Spawns rings of ice spikes around `center`, from the inside to the outside.
    Routine SpawnIceSpikes(Point center, float firstAngle) {
        for (int ring = 1; ring <= settings.SpikeRingCount(); ring++) {
            SpawnRingOfIceSpikes(center, settings.SpikeRingSpacing() * float(ring), firstAngle);
            co_await Seconds(settings.SpikeRingInterval());
        }
    }

    void SpawnRingOfIceSpikes(Point center, float radius, float firstAngle) {
        const int spikeCount = settings.SpikesPerRing();
        for (int i = 0; i < spikeCount; i++) {
            const auto direction = Direction::FromDegrees(firstAngle + 360 * float(i) / float(spikeCount));
            SpawnIceSpike(center + direction * radius);
        }
    }

    // A hit by an enemy makes a hero immune for a moment. The spikes count as attacks by a hero instead, so that
    // several of them can strike the same hero.
    void SpawnIceSpike(Point position) {
        Overlap& spike = *TriggerBlast({.Area = settings.IceSpike(),
                                        .Position = position,
                                        .DamageFactor = settings.SpikeDamageFactor(),
                                        .Size = settings.SpikeSize()});
        spike.Agent = ObjectTag::Hero;
    }

    YetiBossSettings settings;
};
COMPONENT(EnemyYetiBoss, Boss);
