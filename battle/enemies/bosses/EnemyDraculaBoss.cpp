#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/DraculaBossSettings.h"
#include "battle/enemies/kinds/passing/FlockOfBats.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"

// A boss that throws blood, releases flocks of bats, and charges three times in a row. It also throws drops of blood
// that grow on the ground and then explode.
class EnemyDraculaBoss : public Boss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.BatsFirstDelay(),
             .Cooldown = settings.BatsCooldown(),
             .Action = [this] { return ReleaseBats(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = settings.DropsFirstDelay(),
             .Cooldown = settings.DropsCooldown(),
             .Animation = "Skill2",
             .OnStrike = [this] { ThrowBloodDrops(); },
             .CooldownStartsAfterSkill = true},
            {.FirstUseDelay = settings.ChargesFirstDelay(),
             .Cooldown = settings.ChargesCooldown(),
             .Action = [this] { return ChargeRepeatedly(); },
             .CooldownStartsAfterSkill = true},
        };
    }
    void OnBossIntroEnded() override {}  // does not restart the first cooldowns after the announcement

    // Fires at the start of the attack animation, not at its "attack" event. So a warning animation comes first.
    Routine Attack() override {
        co_await PlayAnimation("Warning");
        RunParallelAction(FireVolleys({.Bullet = settings.BloodShot(),
                                       .Origin = settings.ShotOrigin(),
                                       .Target = GetTargetPosition(),
                                       .DamageFactor = settings.ShotDamageFactor(),
                                       .Speed = settings.ShotSpeed(),
                                       .Size = settings.ShotSize()}));
        co_await Boss::Attack();
    }

private:
    Routine ReleaseBats() {
        LoopAnimation("Skill1");
        co_await RunEvenAfterDeath(SendFlocks());
    }

    Routine SendFlocks() {
        for (int i = 0; i < settings.FlockCount(); i++) {
            SendFlockToTarget();
            co_await Seconds(settings.FlockInterval());
        }
    }

    // The bats of a flock appear at the boss and fly towards the target.
    void SendFlockToTarget() {
        auto& flock = *Pool::Spawn<FlockOfBats>(*settings.FlockOfBatsPrefab(), World::GetScene());
        flock.Owner().SetWorldPosition(Position());
        flock.ReleaseBats({.FlightDirection = Direction(GetTargetPosition() - Position()),
                           .Health = settings.BatHealthFactor() * MaxHp,
                           .Damage = settings.BatDamageFactor() * Dmg});
        Sound::Play("bats", Owner());
    }

    void ThrowBloodDrops() {
        for (int i = 0; i < settings.DropCount(); i++) ThrowBloodDrop();
    }

    // Throws a drop of blood that grows on the ground until it explodes.
    void ThrowBloodDrop() {
        const Point landingPosition = GetRandomPositionAround(Position(), settings.DropDistanceRange());
        TNT& explosive = PlaceExplosive({.Prefab = settings.BloodDrop(),
                                         .Position = landingPosition,
                                         .DamageFactor = settings.DropExplosionDamageFactor(),
                                         .FuseTime = settings.DropFuseTime(),
                                         .Size = settings.FinalDropSize(),
                                         .TouchDamageFactor = settings.DropTouchDamageFactor()});
        Object& bloodDrop = explosive.Owner();
        bloodDrop.SetWorldPosition(Position());  // thrown from here to the position where it will explode
        MoveToWorld(bloodDrop, landingPosition, {.Seconds = settings.DropFlightDuration()});
        bloodDrop.Scale = Vec{1, 1} * settings.InitialDropSize();
        ScaleTo(bloodDrop, Vec{1, 1} * settings.FinalDropSize(),
                {.Seconds = settings.DropFuseTime(), .Curve = Ease::Linear});
    }

    Routine ChargeRepeatedly() {
        for (int i = 0; i < settings.ChargeCount(); i++) co_await ChargeAtTarget();
    }

    Routine ChargeAtTarget() {
        return Charge({.Aim = {.WarningStrip = settings.ChargeWarning(),
                               .AimDuration = settings.AimDuration(),
                               .LockDuration = settings.LockDuration(),
                               .Animation = "Skill3_Start_Loop"},
                       .Duration = settings.ChargeDuration(),
                       .Speed = settings.ChargeSpeed(),
                       .DamageFactor = settings.ChargeDamageFactor(),
                       .RunAnimation = "Skill3",
                       .EndAnimation = "Skill3_End"});
    }

    DraculaBossSettings settings;
};
COMPONENT(EnemyDraculaBoss, Boss);
