#pragma once
#include "battle/enemies/Enemy.h"
#include "battle/enemies/Skill.h"

// An enemy with moves beside its bite: every boss, and ordinary ones with a trick. What many of them do is here, once.
//
//     void EnemyBigBoss::OnWake() {
//         Skills = {{.First = 6, .Cooldown = 6, .Do = [this] { return Volley(); }},
//                   {.Cooldown = 10, .Wanted = [this] { return Hp < MaxHp / 2; }, .Do = [this] { return Leap({…}); }}};
//     }
class SkilledEnemy : public Enemy {
public:
    Object* trail = nullptr;  // seen behind it while it charges; may be missing
    FIELDS(trail)

    void Set() override;

protected:
    // Of those that are ready the last one comes first.
    std::vector<Skill> Skills;

    // Its first skills have stood still too.
    void OnAnnouncementEnded() override { StartFirstCooldowns(); }
    void ChooseAction() override;
    // One of them is ready, and nothing keeps it from that.
    virtual void UseSkill(int skillIndex) { RunAction(PerformSkill(skillIndex)); }
    void OnCollision(Collider& other) override { collisionStrike.ApplyTo(other, Position()); }

    // Jumps onto the target. In the air nothing reaches it; a marker shows where it will land with a blast.
    struct LeapParams {
        const Template* Marker = nullptr;
        const Template* Blast = nullptr;
        float DamageFactor = 1;  // of the blast, times the damage
        float Size = 1;          // of blast and marker
        float AirTime = 0;       // seconds that it stays up there
        std::string JumpAnimation = "Skill3_Start", LandAnimation = "Skill3_End";
    };
    Routine Leap(LeapParams params);

    // Shows with a strip on the ground which way it is about to run or to shoot: first the strip turns with the target,
    // then it stays as it is.
    struct AimParams {
        const Template* Strip = nullptr;
        float AimDuration = 0;   // seconds in which it turns
        float LockDuration = 0;  // and then stays
        std::string Animation = "Anticipation";
        float WidthFactor = 1;     // of the strip, times its usual one
        Object* Origin = nullptr;  // where it begins, if not at the enemy's middle
    };
    Routine AimAndWarn(AimParams params);
    Direction lastDirection;  // that it has taken last

    // Takes aim if it has a strip, which is as wide as the way that it takes. Then it runs and strikes all whom it
    // meets, each of them once. A boss runs faster aslant, and after his first charge it hurts as much to run into him.
    struct ChargeParams {
        AimParams Aim;
        float Duration = 1;  // seconds
        float Speed = 10;
        float DamageFactor = 1;
        std::string RunAnimation = "Move_Fast", EndAnimation;
        bool BreaksProps = true;
    };
    Routine Charge(ChargeParams params);
    bool HasHitWall = false;  // whether an obstacle ended the last charge

    // Others of these kinds appear around it, as strong as its own wave. Of all whom it has called, no more than `most`
    // live at a time.
    void SummonEnemies(std::vector<int> enemyIds, int count, Vec distanceRange, int maxAlive = 1000);
    int CountSummoned();
    // All of them leave without a fight.
    void DespawnSummoned();

private:
    void StartFirstCooldowns();
    Routine PerformSkill(int skillIndex);
    // All whom it meets as it charges, but for those that it has struck before.
    void StrikeNewTargets(const Strike& strike, std::vector<Collider*>& struckTargets);
    bool HitsObstacle(const Strike* breakingStrike);

    Strike collisionStrike;  // what a boss's touch does beside the usual
    std::vector<Ref<Enemy>> summonedEnemies;
};
