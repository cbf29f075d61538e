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
    void OnAnnounced() override { RestBeforeFirst(); }
    void Decide() override;
    // One of them is ready, and nothing keeps it from that.
    virtual void Use(int skill) { Act(Perform(skill)); }
    void OnBump(Collider& who) override { horns.On(who, Position()); }

    // Jumps onto the target. In the air nothing reaches it; a marker shows where it will land with a blast.
    struct Leaping {
        const Template* Marker = nullptr;
        const Template* Blast = nullptr;
        float Power = 1;  // of the blast, times the damage
        float Size = 1;   // of blast and marker
        float Above = 0;  // seconds that it stays up there
        std::string Up = "Skill3_Start", Down = "Skill3_End";
    };
    Routine Leap(Leaping how);

    // Shows with a strip on the ground which way it is about to run or to shoot: first the strip turns with the target,
    // then it stays as it is.
    struct Aiming {
        const Template* Strip = nullptr;
        float Aims = 0;   // seconds in which it turns
        float Waits = 0;  // and then stays
        std::string Warns = "Anticipation";
        float Width = 1;         // of the strip, times its usual one
        Object* From = nullptr;  // where it begins, if not at the enemy's middle
    };
    Routine TakeAim(Aiming how);
    Direction way;  // that it has taken last

    // Takes aim if it has a strip, which is as wide as the way that it takes. Then it runs and strikes all whom it
    // meets, each of them once. A boss runs faster aslant, and after his first charge it hurts as much to run into him.
    struct Charging {
        Aiming Aim;
        float Lasts = 1;  // seconds
        float Speed = 10;
        float Power = 1;
        std::string Runs = "Move_Fast", Ends;
        bool BreaksProps = true;
    };
    Routine Charge(Charging how);
    bool HitWall = false;  // whether an obstacle ended the last charge

    // Others of these kinds appear around it, as strong as its own wave. Of all whom it has called, no more than `most`
    // live at a time.
    void Call(std::vector<int> kinds, int count, Vec distance, int most = 1000);
    int CountCalled();
    // All of them leave without a fight.
    void Dismiss();

private:
    void RestBeforeFirst();
    Routine Perform(int skill);
    // All whom it meets as it charges, but for those that it has struck before.
    void StrikeNext(const Strike& blow, std::vector<Collider*>& struck);
    bool RunsIntoObstacle(const Strike* breaking);

    Strike horns;  // what a boss's touch does beside the usual
    std::vector<Ref<Enemy>> called;
};
