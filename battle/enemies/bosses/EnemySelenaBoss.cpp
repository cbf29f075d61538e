#include "battle/enemies/bosses/WispEnemy.h"
#include "engine/view/Camera.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// A boss that shoots from a distance, follows the hero with rotating wisps, and throws a large mirror. Twice in a
// battle, it hides until the hero has destroyed enough of its clones.
class EnemySelenaBoss : public WispEnemy {
public:
    const Template *bullet = nullptr, *carSkill2Prb = nullptr, *alertSkill2Prb = nullptr;
    Object *shoot = nullptr, *posSpawnCar = nullptr;  // origin of the shots, and the mirror in the boss's hand
    bool isElite = false;                             // whether the boss throws the mirror without teleporting first
    FIELDS(bullet, carSkill2Prb, alertSkill2Prb, shoot, posSpawnCar, isElite)

    void Set() override {
        usedSkill3 = 0;
        WispEnemy::Set();
    }

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstDelay = config.StartSkill1SelenaBoss,
             .Cooldown = config.CooldownSkill1SelenaBoss,
             .Action = [this] { return ChaseWithWisps(); }},
            {.FirstDelay = config.StartSkill2SelenaBoss,
             .Cooldown = config.CooldownSkill2SelenaBoss,
             .Action = [this] { return ThrowMirror(); }},
            {.Condition = [this] { return ShouldHide(); }, .Action = [this] { return HideBehindClones(); }},
        };
    }
    bool CanTeleport() const override { return false; }

    Routine Attack() override {
        Point target = GetTargetPosition();
        return PlayAttackAnimation("Attack", [this, target] {
            RunParallelAction(FireVolleys(
                {.Bullet = bullet, .Origin = shoot, .Target = target, .Speed = Tuning().SpeedBulletBossSelena}));
        });
    }

private:
    static constexpr int cloneId = 19;

    Routine ChaseWithWisps() {
        const GameConfig& config = Tuning();
        Hold freezeBlock = BlockFreezeAndStun();
        co_await PlayAnimation("Start_Skill1");
        LoopAnimation("Skill1");
        Hold speedBoost = SpeedMove.AddBoost(SpeedMove.Base * (config.SpeedSkill1BossSelena - 1));
        co_await RotateAndLaunchWisps({.Count = config.NumberWispBossSelena,
                                       .RotationDuration = config.TimeRotateWispBossSelena,
                                       .RotationSpeed = config.SpeedRotateWispBossSelena,
                                       .RotationDamageFactor = config.DmgRotateBossSelena,
                                       .FlightDuration = config.TimeFlyWispBossSelena,
                                       .FlightSpeed = config.SpeedFlyWispBossSelena,
                                       .FlightDamageFactor = config.DmgFlyBossSelena,
                                       .FollowDistance = config.RangeSkill1BossSelena});
    }

    Routine ThrowMirror() {
        const GameConfig& config = Tuning();
        constexpr float lockDuration = .5f;  // seconds
        Hold freezeBlock = BlockFreezeAndStun();
        co_await PlayAnimation("Teleport_Skill2").WaitForEvent("attack");
        if (!isElite) Owner().SetWorldPosition(FindThrowPosition());
        co_await PlayAnimation("Spawn_Skill2");
        Hold mirrorHold = ShowTemporarily(*posSpawnCar);
        co_await ShowAttackWarning({.Strip = alertSkill2Prb,
                                    .AimDuration = config.WaitThrowCar - lockDuration,
                                    .LockDuration = lockDuration,
                                    .Animation = "Skill2_Loop",
                                    .Origin = posSpawnCar});
        mirrorHold.Release();
        auto* mirror = Shoot(carSkill2Prb, posSpawnCar->WorldPosition(), lastDirection.AngleDegrees(),
                             config.PerDmgSkill2SelenaBoss, config.SpeedCarSkill2SelenaBoss);
        ReleaseOnDeath(mirror->Owner());
        co_await PlayAnimation("Skill2");
    }

    // Returns a visible position above the target, or beside the target if there is no room above.
    Point FindThrowPosition() const {
        constexpr float topMargin = 2, step = .25f, minDistance = 4;
        float maxY = Camera::GetCurrent()->GetUnobstructedArea().MaxY() - topMargin;
        Point position = GetTargetPosition();
        while (position.Y < maxY && !Physics::HasColliderAt(position + Vec{0, touch->Radius + step}, LayerInt::Bound))
            position.Y += step;
        if (position.Y - GetTargetPosition().Y >= minDistance) return position;
        bool isRightFree = !Physics::HasColliderAt(position + Vec{minDistance + touch->Radius, 0}, LayerInt::Bound);
        return position + Vec{isRightFree ? minDistance : -minDistance, 0};
    }

    // Whether the boss should hide now. It hides once at half of its health and once at a quarter.
    bool ShouldHide() const {
        constexpr float healthLimits[] = {.5f, .25f};
        return usedSkill3 < int(std::size(healthLimits)) && Hp <= MaxHp * healthLimits[usedSkill3];
    }

    Routine HideBehindClones() {
        const GameConfig& config = Tuning();
        usedSkill3++;
        co_await PlayAnimation("Skill3").WaitForEvent("attack");
        Hold hiddenHold = HideBoss();
        SummonEnemies({cloneId}, config.NumCloneSkill3SelenaBoss, {1, 4});
        int maxRemaining = CountSummonedEnemies() - config.NumKillCloneSelenaBoss;
        co_await Until([this, maxRemaining] { return CountSummonedEnemies() <= std::max(maxRemaining, 0); });
        DespawnSummonedEnemies();
        hiddenHold.Release();
        TelePort(Position());  // plays the spawn animation again, during which the boss cannot be hit
    }

    int usedSkill3 = 0;
};
COMPONENT(EnemySelenaBoss, WispEnemy)
