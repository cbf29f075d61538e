#pragma once
#include "battle/enemies/Enemy.h"
#include "battle/enemies/Skill.h"

class WarningStrip;

// An enemy with special attacks. Base class of all bosses and of some ordinary enemies.
//
// Example of a subclass:
//
//     void EnemyBigBoss::OnWake() {
//         Skills = {{.FirstUseDelay = 6, .Cooldown = 6, .Action = [this] { return StrikeGroundRepeatedly(); }},
//                   {.FirstUseDelay = 9,
//                    .Cooldown = 9,
//                    .Animation = "Skill2",
//                    .OnStrike = [this] { SummonHelpers(); }},
//                   {.Cooldown = 10,
//                    .Condition = [this] { return Hp < MaxHp / 2; },
//                    .Action = [this] { return LeapOntoTarget(); }}};
//     }
class SkilledEnemy : public Enemy {
public:
    Object* trail = nullptr;  // dust behind a charging enemy; optional
    FIELDS(trail)

    void StartNewLife() override;

protected:
    // Special attacks in order of priority, lowest first.
    std::vector<Skill> Skills;

    // Restarts the first cooldowns, so that no skill is ready right after the announcement.
    void OnBossIntroEnded() override { StartInitialCooldowns(); }
    void StartNextAction() override;
    // Starts a skill that is ready.
    virtual void UseSkill(Skill& skill) { RunAction(PerformSkill(&skill)); }
    void OnCollision(Collider& other) override { touchStrike.ApplyTo(other, Position()); }

    // Parameters of Leap(), which jumps onto the target and lands with a blast. The enemy cannot be hit in the air.
    struct LeapParams {
        const Template* Marker = nullptr;
        const Template* Blast = nullptr;
        float DamageFactor = 1;  // multiplies the enemy's damage
        float Size = 1;          // scales blast and marker
        float AirTime = 0;       // seconds in the air
        std::string JumpAnimation = "Skill3_Start", LandAnimation = "Skill3_End";
    };
    Routine Leap(LeapParams params);

    // Parameters of AimWithWarning(), which aims a charge or a shot and shows its direction as a strip on the ground.
    struct AimParams {
        const Template* WarningStrip = nullptr;
        float AimDuration = 0;   // seconds in which the strip turns with the target
        float LockDuration = 0;  // seconds between locking the direction and the attack
        std::string Animation = "Anticipation";
        float StripWidth = 1;      // units; some templates scale the strip further
        Object* Origin = nullptr;  // start of the strip; nullptr = the enemy
    };
    // Sets `lockedDirection` to the direction of the attack.
    Routine AimWithWarning(AimParams params, Direction* lockedDirection);

    // Parameters of Charge(), which runs in one direction and damages each target on the way once. If
    // `Aim.WarningStrip` is set, the enemy aims first.
    struct ChargeParams {
        AimParams Aim;
        float Duration = 1;  // seconds
        float Speed = 10;
        float DamageFactor = 1;
        std::string RunAnimation = "Move_Fast", EndAnimation;
        bool BreaksProps = true;
        bool IsUnstoppable = false;  // whether the enemy cannot be frozen or stunned while it runs
    };
    // Sets `hasHitObstacle`, unless it is nullptr, to whether an obstacle has stopped the charge.
    Routine Charge(ChargeParams params, bool* hasHitObstacle = nullptr);

    // Spawns `count` random enemies of the given kinds with the bonuses of this enemy's wave. At most `maxAlive`
    // summoned enemies live at the same time.
    void SummonEnemies(std::vector<int> enemyIds, int count, Vec minMaxDistance, int maxAlive = 1000);
    int CountSummonedEnemies();
    // Removes all summoned enemies without counting them as kills.
    void DespawnSummonedEnemies();

private:
    void StartInitialCooldowns();
    // Returns the ready skill with the highest priority, or nullptr.
    Skill* FindUsableSkill();
    bool IsTooSoonAfterLastAttack(const Skill& skill) const;
    Routine PerformSkill(Skill* skill);
    // Shows a marker until the hold is released. The marker fills up within `duration` seconds. Does nothing if
    // `markerTemplate` is nullptr.
    static ScopedHold ShowMarker(const Template* markerTemplate, Point position, float size, float duration);
    ScopedHold StartFlightTo(Point landingPosition, float duration);
    WarningStrip& SpawnWarningStrip(const AimParams& params);
    Routine KeepFacingTarget(float duration);
    Routine RunForwardAndStrike(ChargeParams params, Direction direction, bool* hasHitObstacle);
    Vec GetChargeVelocity(Direction direction, float speed) const;
    // Damages all targets within reach that are not in `struckTargets`, and adds them to `struckTargets`.
    void StrikeNewTargets(const Strike& strike, std::vector<Collider*>& struckTargets);
    std::vector<Collider*> FindObstaclesAhead(Direction direction) const;
    static void BreakProps(const std::vector<Collider*>& obstacles, const DamageData& damage);

    // Damages everything that touches a boss, from its first charge until its death.
    Strike touchStrike;
    std::vector<Ref<Enemy>> summonedEnemies;
};
