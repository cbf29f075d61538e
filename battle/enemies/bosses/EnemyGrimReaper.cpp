#include "battle/enemies/bosses/EventBoss.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "services/analytics/FirebaseManager.h"

// A scythe, thrown or planted. It cuts whoever comes near, and again each second whoever stays there.
COMPONENT_AS(BulletGrimReaper, Overlap, {"Sees", Enemy::TargetLayers}, {"Only", Enemy::TargetTags}, {"Delay", "0"},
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
            {.FirstDelay = t.EnemyGrimReaper_CooldownSkill1,
             .Cooldown = t.EnemyGrimReaper_CooldownSkill1,
             .Action = [this] { return ThrowScythe(); }},
            {.FirstDelay = t.EnemyGrimReaper_CooldownSkill2,
             .Cooldown = t.EnemyGrimReaper_CooldownSkill2,
             .Action = [this] { return Ambush(); }},
            {.FirstDelay = t.EnemyGrimReaper_CooldownSkill3,
             .Cooldown = t.EnemyGrimReaper_CooldownSkill3,
             .Action = [this] { return PlayAttack("Skill3", [this] { RunParallelAction(PlantScythes()); }); }},
        };
        Listen(On::GrimReaperCooldown, &EnemyGrimReaper::OnGrimReaperCooldown);
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(4); }
    void PostDeath(EnemyDieData death) override {
        if (death.WasKilled) FirebaseManager::OnKillBossGrimReaper();
        EventBoss::PostDeath(death);
    }

    DropParams GetDropParams() const override {
        const GameConfig& t = Tuning();
        int worth = t.Halloween_BossDropPumpkinMul * t.Halloween_PumpkinDropNumber;
        return {.Type = LootType::Pumpkin,
                .HealthPercent = t.Halloween_PercentHealthGrimReaperDrop,
                .Count = t.Halloween_PercentHealthGrimReaperDropNumber,
                .Value = worth,
                .KillCount = t.Halloween_KillGrimReaperDropNumber,
                .KillValue = worth,
                .Radius = t.Halloween_BossDropPumpkinRadius,
                .Interval = .05f,
                .Motion = {.Height = 4, .Duration = 1.2f, .ItemName = "PumpkinBoss"}};
    }

private:
    void OnGrimReaperCooldown(int seconds) { SetRemainingTime(seconds, Tuning().Halloween_PanicTime); }

    Routine ThrowScythe() {
        const GameConfig& t = Tuning();
        auto swing = sa->Play("Skill1");
        co_await swing.WaitForEvent("attack");
        float half = t.EnemyGrimReaper_BoomerangTime / 2;
        Point from = shoot->WorldPosition();
        Point there = from + Direction(GetHeroPosition() - from) * (t.EnemyGrimReaper_BoomerangSpeed * half);
        float power = t.EnemyGrimReaper_CastSkill1DmgMul;
        Object& scythe = TriggerBlast(bulletSkill1, from, power, 1, t.EnemyGrimReaper_BoomerangTime)->Owner();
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
        Hold hidden = HideWhileHeld();
        Object& mark = SpawnMarker(*alertPrefab, GetHeroPosition(), scale);
        Hold shown = Pool::ReleaseWithHold(mark);
        float follows = t.EnemyGrimReaper_InvisibleTime - t.EnemyGrimReaper_InterruptTime;
        for (float left = follows; left > 0; left -= Time::Delta()) {
            mark.SetWorldPosition(GetHeroPosition());
            co_await NextStep();
        }
        co_await Seconds(t.EnemyGrimReaper_InterruptTime);
        Owner().SetWorldPosition(mark.WorldPosition());
        hidden.Release();
        shown.Release();
        co_await PlayAttack("Skill2_Damage", [this, &t] {
            InitStrike(*castSkill2, t.EnemyGrimReaper_CastSkill2DmgMul);
            castSkill2->Ray();
        });
    }

    // Each stands where its mark was; those that he has taken away meanwhile bring none.
    Routine PlantScythes() {
        const GameConfig& t = Tuning();
        std::vector<Ref<Object>> listMarks;
        for (Point place : GetRandomPositionWithoutOverlapping(GetHeroPosition(), t.EnemyGrimReaper_ScytheSpawnRadius,
                                                               t.EnemyGrimReaper_ScytheDistanceBetweenObject,
                                                               t.EnemyGrimReaper_ScytheNumber)) {
            Object& mark = SpawnMarker(*markPrefab, place);
            RemoveOnDeath(mark);
            listMarks.push_back(&mark);
        }
        co_await Seconds(t.EnemyGrimReaper_ScytheAlertTime);
        for (Object* mark : listMarks) {
            if (!mark) continue;
            float power = t.EnemyGrimReaper_ScytheDmgMul;
            TriggerBlast(bulletSkill3, mark->WorldPosition(), power, 1, t.EnemyGrimReaper_ScytheDestroyTime);
        }
        ClearMarkers();
    }
};
COMPONENT(EnemyGrimReaper, EventBoss)
