#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/BigBossSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"

// A boss that breaks up the ground in front of it and summons enemies. At low health, it leaps onto the hero.
class EnemyBigBoss : public Boss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.GroundStrikesFirstDelay(),
             .Cooldown = settings.GroundStrikesCooldown(),
             .Action = [this] { return StrikeGroundRepeatedly(); }},
            {.FirstUseDelay = settings.SummoningFirstDelay(),
             .Cooldown = settings.SummoningCooldown(),
             .Condition = [this] { return CanSummonHelpers(); },
             .Animation = "Skill2",
             .OnStrike = [this] { SummonHelpers(); }},
            {.Cooldown = settings.LeapCooldown(),
             .Condition = [this] { return IsHealthLow(); },
             .Action = [this] { return LeapOntoTarget(); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    bool CanSummonHelpers() { return CountSummonedEnemies() < settings.MaxHelpersAlive(); }
    bool IsHealthLow() const { return Hp <= MaxHp * settings.LeapHealthLimit(); }

    Point GetFistPosition() const { return settings.Fist()->WorldPosition(); }

    Routine StrikeGroundRepeatedly() {
        for (int i = 0; i < settings.GroundStrikeCount(); i++) {
            FaceTarget();
            co_await PlayAttackAnimation("Skill1", [this] { Run(SpawnBlastLine()); });
        }
        LoopAnimation("Breath");
        co_await Seconds(settings.RecoveryDuration());
    }

    // Spawns one blast after another, each farther from the fist of the boss than the one before. The direction is that
    // of the target at the start. If the boss moves in the meantime, the remaining blasts still start from its fist.
    // The line of blasts continues if the boss dies.
    Routine SpawnBlastLine() {
        const Direction towardsTarget(GetTargetPosition() - GetFistPosition());
        const Vec blastSpacing = towardsTarget * settings.BlastSpacing();
        MarkBlastLine(blastSpacing);
        for (int i = 0; i < settings.BlastsPerLine(); i++) {
            const Vec offsetFromFist = blastSpacing * float(i);
            const bool isFirstOfLine = i == 0;
            SpawnGroundBlast(offsetFromFist, isFirstOfLine ? "quake" : "");
            co_await Seconds(settings.BlastInterval());
        }
    }

    // Marks the whole line on the ground. The marker becomes shorter behind the blasts, and disappears with the last
    // one.
    void MarkBlastLine(Vec blastSpacing) {
        const Vec offsetToLastBlast = blastSpacing * float(settings.BlastsPerLine() - 1);
        const float blastDelay = Pool::GetPrototype(*settings.GroundBlast()).GetComponent<Overlap>()->Delay;
        const float duration = settings.BlastsPerLine() * settings.BlastInterval() + blastDelay;
        Object& marker = SpawnMarker(*settings.BlastLineMarker(), GetFistPosition() + offsetToLastBlast);
        marker.Rotation = offsetToLastBlast.AngleDegrees();
        ScaleTo(marker, {0, 1}, {.Seconds = duration, .Curve = Ease::InQuad});
        Pool::ReleaseAfter(marker, duration);
    }

    // One sound accompanies the whole line, because many quiet explosions would be hardly audible.
    void SpawnGroundBlast(Vec offsetFromFist, std::string sound) {
        TriggerBlast({.Area = settings.GroundBlast(),
                      .Position = GetFistPosition() + offsetFromFist,
                      .DamageFactor = settings.BlastDamageFactor(),
                      .Sound = std::move(sound),
                      .Volume = 1});
    }

    void SummonHelpers() {
        SummonEnemies(settings.HelperIds(), settings.HelperCount(), settings.HelperDistanceRange(),
                      settings.MaxHelpersAlive());
    }

    Routine LeapOntoTarget() {
        return Leap({.Marker = settings.LeapMarker(),
                     .Blast = settings.LandingBlast(),
                     .DamageFactor = settings.LandingDamageFactor(),
                     .Size = scale,
                     .AirTime = settings.LeapAirTime()});
    }

    BigBossSettings settings;
};
COMPONENT(EnemyBigBoss, Boss);
