#include <cmath>

#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Flight.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// Leaps onto the hero three times in a row, rolls a snowball that grows and comes back from the edges, and lets ice
// break out of the ground in long lines, of which none leads to the hero.
class EnemyYetiBoss : public Boss {
public:
    const Template *alertPrefab = nullptr, *skill1_explodeJump = nullptr, *skill2_ballEnergy = nullptr,
                   *skill3_explodePrefab = nullptr;
    Object* shootPos = nullptr;
    float scale = 1;  // of his leap's marker and blast
    FIELDS(alertPrefab, skill1_explodeJump, skill2_ballEnergy, skill3_explodePrefab, shootPos, scale)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.First = t.EnemyYetiBoss_Skill1_StartDelay,
             .Cooldown = t.EnemyYetiBoss_Skill1_Cooldown,
             .Do = [this] { return Pounce(); },
             .RestsAfter = true},
            {.First = t.EnemyYetiBoss_Skill2_StartDelay,
             .Cooldown = t.EnemyYetiBoss_Skill2_Cooldown,
             .Do = [this] { return Swing("Skill2", [this] { RollBall(); }); }},
            {.First = t.EnemyYetiBoss_Skill3_StartDelay,
             .Cooldown = t.EnemyYetiBoss_Skill3_Cooldown,
             .Do = [this] { return Stamp(); },
             .RestsAfter = true},
        };
    }

private:
    Routine Pounce() {
        const GameConfig& t = Tuning();
        for (int i = 0; i < t.EnemyYetiBoss_Skill1_AmountJump; i++)
            co_await Leap({.Marker = alertPrefab,
                           .Blast = skill1_explodeJump,
                           .Power = t.EnemyYetiBoss_Skill1_DmgExplodeJumpMul,
                           .Size = scale * t.EnemyYetiBoss_Skill1_SizeExplodeJumpMul,
                           .Above = t.EnemyYetiBoss_Skill1_DelayJump,
                           .Up = "Skill1_Start",
                           .Down = "Skill1_End"});
    }

    float Aside() const { return (Target() - shootPos->WorldPosition()).Degrees() + 90; }

    void RollBall() {
        const GameConfig& t = Tuning();
        TNT& ball = Lay({.What = skill2_ballEnergy,
                         .Where = shootPos->WorldPosition(),
                         .Power = t.EnemyYetiBoss_Skill2_DmgBallMul * t.EnemyYetiBoss_Skill2_ExplodeDmgMul,
                         .Fuse = t.EnemyYetiBoss_Skill2_MaxTimeDurationBall,
                         .Size = t.EnemyYetiBoss_Skill2_BallOriginSize,
                         .Touch = t.EnemyYetiBoss_Skill2_DmgBallMul});
        ball.Slow = ball.Get<Overlap>()->Slow = {.Agent = ObjectTag::Enemy,
                                                 .Percent = t.EnemyYetiBoss_Skill2_SlowSpeedMul,
                                                 .Duration = t.EnemyYetiBoss_Skill2_SlowDuration,
                                                 .IsColor = true};
        Object& o = ball.Owner();
        o.Rotation = Aside();
        FlyAhead(o, t.EnemyYetiBoss_Skill2_SpeedBall);
        Repeat(o, [&o, &t] {
            BounceInView(o);
            o.Scale = o.Scale * std::pow(t.EnemyYetiBoss_Skill2_ScaleAddedEachStep,
                                         Time::Delta() / t.EnemyYetiBoss_Skill2_StepPerScale);
            return false;
        });
    }

    Routine Stamp() {
        co_await sa->Play("Skill3_Start");
        co_await Swing("Skill3", [this] { Run(BreakIce(Position(), Aside())); });
    }

    Routine BreakIce(Point middle, float degrees) {
        const GameConfig& t = Tuning();
        for (int step = 1; step <= t.EnemyYetiBoss_Skill3_AmountExplodepPerRay; step++) {
            for (int ray = 0; ray < t.EnemyYetiBoss_Skill3_AmountRay; ray++) {
                auto way = Direction::FromDegrees(degrees + 360 * float(ray) / float(t.EnemyYetiBoss_Skill3_AmountRay));
                Blast(skill3_explodePrefab, middle + way * (t.EnemyYetiBoss_Skill3_DistanceBtwExplode * float(step)),
                      t.EnemyYetiBoss_Skill3_DmgExplodeMul, t.EnemyYetiBoss_Skill3_SizeExplodeMul);
            }
            co_await Seconds(t.EnemyYetiBoss_Skill3_TimeBtwExplode);
        }
    }
};
COMPONENT(EnemyYetiBoss, Boss)
