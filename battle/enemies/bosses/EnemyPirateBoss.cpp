#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// A boss that covers the ground around the hero with bombs, cannonballs and whirlpools.
class EnemyPirateBoss : public Boss {
public:
    const Template *tnt = nullptr, *bullet = nullptr, *whirlpool = nullptr;
    FIELDS(tnt, bullet, whirlpool)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstDelay = float(config.StartSkill1EnemyPirateBoss),
             .Cooldown = config.CooldownSkill1EnemyPirateBoss,
             .Action = [this] { return PlayAttackAnimation("Skill1", [this] { Run(PlaceBombs()); }); }},
            {.FirstDelay = float(config.StartSkill2EnemyPirateBoss),
             .Cooldown = config.CooldownSkill2EnemyPirateBoss,
             .Action = [this] { return FireCannonballs(); }},
            {.FirstDelay = float(config.StartSkill3EnemyPirateBoss),
             .Cooldown = config.CooldownSkill3EnemyPirateBoss,
             .Action = [this] { return PlayAttackAnimation("Skill3", [this] { SummonWhirlpools(); }); }},
        };
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(2); }
    bool ShouldRandomizeSpeed() const override { return false; }
    bool CanTeleport() const override { return false; }

private:
    Routine PlaceBombs() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.AmountTntSkill1EnemyPirateBoss; i++) {
            PlaceBomb({.Bomb = tnt,
                       .Position = GetFreePositionAround(GetTargetPosition(), config.RadiusTntSkill1EnemyPirateBoss),
                       .DamageFactor = config.PerDmgSkill1EnemyPirateBoss,
                       .FuseTime = config.ExitTntSkill1EnemyPirateBoss});
            co_await Seconds(config.DelayTntSkill1EnemyPirateBoss);
        }
    }

    Routine FireCannonballs() {
        RoutineHandle cannonballs;
        // Uses Run(), so that the cannonballs keep falling if the boss dies.
        co_await PlayAttackAnimation("Skill2", [this, &cannonballs] { Run(cannonballs, DropCannonballs()); });
        LoopAnimation("Skill2_Loop");
        co_await cannonballs;
    }

    Routine DropCannonballs() {
        const GameConfig& config = Tuning();
        for (int i = 0; i < config.AmountBulletSkill2EnemyPirateBoss; i++) {
            PlaceBomb({.Bomb = bullet,
                       .Position = GetFreePositionAround(GetTargetPosition(), config.RadiusBulletSkill2EnemyPirateBoss),
                       .DamageFactor = config.PerDmgSkill2EnemyPirateBoss,
                       .FuseTime = config.AlertBulletSkill2EnemyPirateBoss,
                       .BoltSpeed = config.SpeedBulletSkill2EnemyPirateBoss});
            co_await Seconds(config.DelayBulletSkill2EnemyPirateBoss);
        }
    }

    void SummonWhirlpools() {
        const GameConfig& config = Tuning();
        Vec countRange = config.AmountWhirlpoolSkill3EnemyPirateBoss;
        int whirlpoolCount = MathExtension::Random(int(countRange.X), int(countRange.Y));
        for (int i = 0; i < whirlpoolCount; i++) {
            auto* whirlpoolShot = Shoot(
                whirlpool, GetFreePositionAround(GetTargetPosition(), config.RadiusWhirlpoolSkill3EnemyPirateBoss), 0,
                config.PerDmgSkill3EnemyPirateBoss, 0);
            whirlpoolShot->Damage.IsDirect = false;
            whirlpoolShot->Owner().Scale = Vec{1, 1} * scale;
            Pool::Release(whirlpoolShot->Owner(), config.ExitWhirlpoolSkill3EnemyPirateBoss);
        }
    }
};
COMPONENT(EnemyPirateBoss, Boss)
