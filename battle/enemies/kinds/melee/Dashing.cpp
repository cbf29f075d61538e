#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// An enemy that regularly charges at the hero.
class DashingEnemy : public SkilledEnemy {
public:
    const Template* alert = nullptr;  // warning strip
    float CooldownFactor = 1;         // multiplies the cooldown and the delay before the first charge
    FIELDS(alert, CooldownFactor)

protected:
    struct DashParams {
        float FirstUseDelay = 0, Cooldown = 0, Duration = 0, DamageFactor = 0, Speed = 0;
    };
    virtual DashParams GetDashParams() const { return {}; }

    void OnWake() override {
        const DashParams params = GetDashParams();
        Skills = {
            {.FirstUseDelay = params.FirstUseDelay * CooldownFactor,
             .Cooldown = params.Cooldown * CooldownFactor,
             .Action = [this] { return Dash(); }},
        };
    }
    bool ShouldRandomizeSpeed() const override { return false; }

private:
    Routine Dash() {
        constexpr float aimDuration = .6f, lockDuration = .4f;  // seconds
        const DashParams params = GetDashParams();
        co_await Charge({.Aim = {.WarningStrip = alert, .AimDuration = aimDuration, .LockDuration = lockDuration},
                         .Duration = params.Duration,
                         .Speed = params.Speed,
                         .DamageFactor = params.DamageFactor,
                         .RunAnimation = "Dash",
                         .IsUnstoppable = true});
    }
};
COMPONENT(DashingEnemy, SkilledEnemy);

class EnemyWolf : public DashingEnemy {
    DashParams GetDashParams() const override {
        const GameConfig& config = Tuning();
        return {.FirstUseDelay = config.StartSkillEnemyWolf,
                .Cooldown = config.CooldownSkillEnemyWolf,
                .Duration = config.TimeDashEnemyWolf,
                .DamageFactor = config.PerDmgSkillEnemyWolf,
                .Speed = config.SpeedSkillEnemyWolf};
    }
};
class EnemyPig : public DashingEnemy {
    DashParams GetDashParams() const override {
        const GameConfig& config = Tuning();
        return {.FirstUseDelay = config.EnemyPig_StartSkill,
                .Cooldown = config.EnemyPig_CooldownSkill,
                .Duration = config.EnemyPig_TimeDash,
                .DamageFactor = config.EnemyPig_PerDmgSkill,
                .Speed = config.EnemyPig_SpeedSkill};
    }
};
COMPONENT(EnemyWolf, DashingEnemy);
COMPONENT(EnemyPig, DashingEnemy);
COMPONENT_AS(EnemyHussy, EnemyWolf);
