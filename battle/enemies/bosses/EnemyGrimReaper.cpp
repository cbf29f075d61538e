#include "battle/enemies/bosses/EventBoss.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "save/Tuning.h"

// Throws his scythe and catches it, is suddenly where the hero is, and plants a ring of scythes around him.
class EnemyGrimReaper : public EventBoss {
public:
    const Template *bulletSkill1 = nullptr, *bulletSkill3 = nullptr, *alertPrefab = nullptr;
    Object* shoot = nullptr;
    Overlap* castSkill2 = nullptr;  // the slash with which he is there again
    float scale = 1;                // of the mark that follows the hero
    FIELDS(bulletSkill1, bulletSkill3, alertPrefab, shoot, castSkill2, scale)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.First = t.EnemyGrimReaper_CooldownSkill1,
             .Cooldown = t.EnemyGrimReaper_CooldownSkill1,
             .Do = [this] { return ThrowScythe(); }},
            {.First = t.EnemyGrimReaper_CooldownSkill2,
             .Cooldown = t.EnemyGrimReaper_CooldownSkill2,
             .Do = [this] { return Ambush(); }},
            {.First = t.EnemyGrimReaper_CooldownSkill3,
             .Cooldown = t.EnemyGrimReaper_CooldownSkill3,
             .Do = [this] { return Swing("Skill3", [this] { PlantScythes(); }); }},
        };
        Listen(On::GrimReaperCooldown, &EnemyGrimReaper::OnGrimReaperCooldown);
    }

    Shedding Sheds() const override {
        const GameConfig& t = Tuning();
        return {.What = LootType::Pumpkin,
                .Percent = t.Halloween_PercentHealthGrimReaperDrop,
                .Number = t.Halloween_PercentHealthGrimReaperDropNumber,
                .Worth = t.Halloween_BossDropPumpkinMul,
                .WhenKilled = t.Halloween_KillGrimReaperDropNumber,
                .WorthWhenKilled = t.Halloween_BossDropPumpkinMul,
                .Radius = t.Halloween_BossDropPumpkinRadius};
    }

private:
    void OnGrimReaperCooldown(int seconds) { CountDown(seconds, Tuning().Halloween_PanicTime); }

    Routine ThrowScythe() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill1").Until("attack");
        float half = t.EnemyGrimReaper_BoomerangTime / 2;
        Point from = shoot->WorldPosition();
        Object& scythe = Shoot(bulletSkill1, from, 0, t.EnemyGrimReaper_CastSkill1DmgMul, 0)->Owner();
        Hold thrown = Pool::Lend(scythe);
        sa->Play("Idle_B", true);
        Point there = from + Direction(Target() - from) * (t.EnemyGrimReaper_BoomerangSpeed * half);
        co_await MoveToWorld(scythe, there, {.Seconds = half, .Curve = Ease::OutSine});
        co_await MoveToWorld(scythe, from, {.Seconds = half, .Curve = Ease::InSine});
        thrown.Release();
        co_await sa->Play("Idle_B_to_Idle");
    }

    Routine Ambush() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill2_Teleport");
        Hold hidden = Vanish();
        Object& mark = Mark(*alertPrefab, Target(), scale);
        Hold shown = Pool::Lend(mark);
        float follows = t.EnemyGrimReaper_InvisibleTime - t.EnemyGrimReaper_InterruptTime;
        for (double end = Time::Now() + follows; Time::Now() < end; co_await NextStep())
            mark.SetWorldPosition(Target());
        co_await Seconds(t.EnemyGrimReaper_InterruptTime);
        Owner().SetWorldPosition(mark.WorldPosition());
        hidden.Release();
        co_await Swing("Skill2_Damage", [this, &t] {
            Arm(*castSkill2, t.EnemyGrimReaper_CastSkill2DmgMul);
            castSkill2->Ray();
        });
    }

    void PlantScythes() {
        const GameConfig& t = Tuning();
        float first = MathExtension::Random(0.f, 360.f);
        for (int i = 0; i < t.EnemyGrimReaper_ScytheNumber; i++) {
            auto way = Direction::FromDegrees(first + 360 * float(i) / float(t.EnemyGrimReaper_ScytheNumber));
            Lay({.What = bulletSkill3,
                 .Where = Target() + way * t.EnemyGrimReaper_ScytheSpawnRadius,
                 .Power = t.EnemyGrimReaper_ScytheDmgMul,
                 .Fuse = t.EnemyGrimReaper_ScytheAlertTime})
                .Lasts = t.EnemyGrimReaper_ScytheDestroyTime;
        }
    }
};
COMPONENT(EnemyGrimReaper, EventBoss)
