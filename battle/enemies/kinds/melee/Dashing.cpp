#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// An enemy that regularly charges at the hero. Only elites show a warning strip.
class DashingEnemy : public SkilledEnemy {
public:
    const Template* alert = nullptr;  // warning strip of an elite; otherwise nullptr
    FIELDS(alert)

protected:
    struct DashParams {
        float FirstUseDelay = 0, Cooldown = 0, Duration = 0, DamageFactor = 0, Speed = 0;
    };
    virtual DashParams GetDashParams() const { return {}; }

    void OnWake() override {
        const DashParams params = GetDashParams();
        Skills = {
            {.FirstUseDelay = params.FirstUseDelay, .Cooldown = params.Cooldown, .Action = [this] { return Dash(); }},
        };
    }
    bool ShouldRandomizeSpeed() const override { return false; }

private:
    // Charges at the target. Freezing and stunning do not stop the charge.
    Routine Dash() {
        constexpr float aimDuration = .6f, lockDuration = .4f;  // seconds
        ScopedHold freezeBlock = BlockFreezeAndStun();
        const DashParams params = GetDashParams();
        co_await Charge({.Aim = {.WarningStrip = alert, .AimDuration = aimDuration, .LockDuration = lockDuration},
                         .Duration = params.Duration,
                         .Speed = params.Speed,
                         .DamageFactor = params.DamageFactor,
                         .RunAnimation = "Dash"});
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
