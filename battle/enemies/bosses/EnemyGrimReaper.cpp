#include "battle/enemies/bosses/EventBoss.h"
#include "battle/fight/Places.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "services/analytics/FirebaseManager.h"

// A scythe, thrown or planted. It cuts whoever comes near, and again each second whoever stays there.
COMPONENT_AS(BulletGrimReaper, Overlap, {"Sees", Enemy::BlowsSee}, {"Only", Enemy::BlowsStrike}, {"Delay", "0"},
             {"OnEntry", "true"}, {"Every", "1"})

// Throws his scythe and catches it, is suddenly where the hero is, and plants a ring of scythes around him.
class EnemyGrimReaper : public EventBoss {
public:
    const Template *bulletSkill1 = nullptr, *bulletSkill3 = nullptr, *alertPrefab = nullptr, *markPrefab = nullptr;
    Object* shoot = nullptr;
    Overlap* castSkill2 = nullptr;  // the slash with which he is there again
    FIELDS(bulletSkill1, bulletSkill3, alertPrefab, markPrefab, shoot, castSkill2)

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
             .Do = [this] { return Swing("Skill3", [this] { ActBeside(PlantScythes()); }); }},
        };
        Listen(On::GrimReaperCooldown, &EnemyGrimReaper::OnGrimReaperCooldown);
    }
    bool IsLinedUp() const override { return IsBeside(4); }
    void TellDeath(EnemyDieData death) override {
        if (death.WasKilled) FirebaseManager::OnKillBossGrimReaper();
        EventBoss::TellDeath(death);
    }

    Shedding Sheds() const override {
        const GameConfig& t = Tuning();
        int worth = t.Halloween_BossDropPumpkinMul * t.Halloween_PumpkinDropNumber;
        return {.What = LootType::Pumpkin,
                .Percent = t.Halloween_PercentHealthGrimReaperDrop,
                .Number = t.Halloween_PercentHealthGrimReaperDropNumber,
                .Worth = worth,
                .WhenKilled = t.Halloween_KillGrimReaperDropNumber,
                .WorthWhenKilled = worth,
                .Radius = t.Halloween_BossDropPumpkinRadius,
                .Every = .05f,
                .Jump = {.Height = 4, .Seconds = 1.2f, .Looks = "PumpkinBoss"}};
    }

private:
    void OnGrimReaperCooldown(int seconds) { CountDown(seconds, Tuning().Halloween_PanicTime); }

    Routine ThrowScythe() {
        const GameConfig& t = Tuning();
        auto swing = sa->Play("Skill1");
        co_await swing.WaitForEvent("attack");
        float half = t.EnemyGrimReaper_BoomerangTime / 2;
        Point from = shoot->WorldPosition();
        Point there = from + Direction(Prey() - from) * (t.EnemyGrimReaper_BoomerangSpeed * half);
        float power = t.EnemyGrimReaper_CastSkill1DmgMul;
        Object& scythe = Blast(bulletSkill1, from, power, 1, t.EnemyGrimReaper_BoomerangTime)->Owner();
        Motion oneWay{.Seconds = half, .Curve = Ease::Linear};
        MoveToWorld(scythe, there, oneWay).OnComplete([&scythe, from, oneWay] { MoveToWorld(scythe, from, oneWay); });
        double back = Time::Now() + t.EnemyGrimReaper_BoomerangTime;
        co_await swing;
        sa->Play("Idle_B", true);
        co_await Seconds(float(back - Time::Now()));
        co_await sa->Play("Idle_B_to_Idle");
    }

    Routine Ambush() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Skill2_Teleport");
        Hold hidden = Vanish();
        Object& mark = Mark(*alertPrefab, Prey(), scale);
        Hold shown = Pool::ReleaseWithHold(mark);
        float follows = t.EnemyGrimReaper_InvisibleTime - t.EnemyGrimReaper_InterruptTime;
        for (float left = follows; left > 0; left -= Time::Delta()) {
            mark.SetWorldPosition(Prey());
            co_await NextStep();
        }
        co_await Seconds(t.EnemyGrimReaper_InterruptTime);
        Owner().SetWorldPosition(mark.WorldPosition());
        hidden.Release();
        shown.Release();
        co_await Swing("Skill2_Damage", [this, &t] {
            Arm(*castSkill2, t.EnemyGrimReaper_CastSkill2DmgMul);
            castSkill2->Ray();
        });
    }

    // Each stands where its mark was; those that he has taken away meanwhile bring none.
    Routine PlantScythes() {
        const GameConfig& t = Tuning();
        std::vector<Ref<Object>> listMarks;
        for (Point place : GetRandomPositionWithoutOverlapping(Prey(), t.EnemyGrimReaper_ScytheSpawnRadius,
                                                               t.EnemyGrimReaper_ScytheDistanceBetweenObject,
                                                               t.EnemyGrimReaper_ScytheNumber)) {
            Object& mark = Mark(*markPrefab, place);
            KeepMark(mark);
            listMarks.push_back(&mark);
        }
        co_await Seconds(t.EnemyGrimReaper_ScytheAlertTime);
        for (Object* mark : listMarks) {
            if (!mark) continue;
            float power = t.EnemyGrimReaper_ScytheDmgMul;
            Blast(bulletSkill3, mark->WorldPosition(), power, 1, t.EnemyGrimReaper_ScytheDestroyTime);
        }
        ClearMarks();
    }
};
COMPONENT(EnemyGrimReaper, EventBoss)
