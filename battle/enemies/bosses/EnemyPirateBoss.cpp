#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Places.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// Makes the ground around the hero dangerous: charges with burning fuses, cannonballs from above, whirlpools.
class EnemyPirateBoss : public Boss {
public:
    const Template *tnt = nullptr, *bullet = nullptr, *whirlpool = nullptr;
    FIELDS(tnt, bullet, whirlpool)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.First = float(t.StartSkill1EnemyPirateBoss),
             .Cooldown = t.CooldownSkill1EnemyPirateBoss,
             .Do = [this] { return Swing("Skill1", [this] { Run(LayCharges()); }); }},
            {.First = float(t.StartSkill2EnemyPirateBoss),
             .Cooldown = t.CooldownSkill2EnemyPirateBoss,
             .Do = [this] { return Bombard(); }},
            {.First = float(t.StartSkill3EnemyPirateBoss),
             .Cooldown = t.CooldownSkill3EnemyPirateBoss,
             .Do = [this] { return Swing("Skill3", [this] { SummonWhirlpools(); }); }},
        };
    }
    bool IsLinedUp() const override { return IsBeside(2); }
    bool HasOwnPace() const override { return false; }
    bool MayTelePort() const override { return false; }

private:
    Routine LayCharges() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.AmountTntSkill1EnemyPirateBoss; i++) {
            Lay({.What = tnt,
                 .Where = FreePlaceAround(Target(), t.RadiusTntSkill1EnemyPirateBoss),
                 .Power = t.PerDmgSkill1EnemyPirateBoss,
                 .Fuse = t.ExitTntSkill1EnemyPirateBoss});
            co_await Seconds(t.DelayTntSkill1EnemyPirateBoss);
        }
    }

    Routine Bombard() {
        RoutineHandle rain;
        co_await Swing("Skill2", [this, &rain] { Run(rain, RainBalls()); });  // they go on while he falls
        sa->Play("Skill2_Loop", true);
        co_await rain;
    }

    Routine RainBalls() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.AmountBulletSkill2EnemyPirateBoss; i++) {
            Lay({.What = bullet,
                 .Where = FreePlaceAround(Target(), t.RadiusBulletSkill2EnemyPirateBoss),
                 .Power = t.PerDmgSkill2EnemyPirateBoss,
                 .Fuse = t.AlertBulletSkill2EnemyPirateBoss,
                 .BoltSpeed = t.SpeedBulletSkill2EnemyPirateBoss});
            co_await Seconds(t.DelayBulletSkill2EnemyPirateBoss);
        }
    }

    void SummonWhirlpools() {
        const GameConfig& t = Tuning();
        Vec bounds = t.AmountWhirlpoolSkill3EnemyPirateBoss;
        for (int left = MathExtension::Random(int(bounds.X), int(bounds.Y)); left > 0; left--) {
            auto* pool = Shoot(whirlpool, FreePlaceAround(Target(), t.RadiusWhirlpoolSkill3EnemyPirateBoss), 0,
                               t.PerDmgSkill3EnemyPirateBoss, 0);
            pool->Damage.IsDirect = false;
            pool->Owner().Scale = Vec{1, 1} * scale;
            Pool::Release(pool->Owner(), t.ExitWhirlpoolSkill3EnemyPirateBoss);
        }
    }
};
COMPONENT(EnemyPirateBoss, Boss)
