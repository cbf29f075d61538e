#include "battle/enemies/bosses/EventBoss.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "services/analytics/FirebaseManager.h"

// A thrown or planted scythe. Damages targets when they come into reach, and every second while they stay there.
COMPONENT_AS(BulletGrimReaper, Overlap, {"Sees", Enemy::TargetLayers}, {"Only", Enemy::TargetTags}, {"Delay", "0"},
             {"OnEntry", "true"}, {"Every", "1"})

// A boss that throws its scythe like a boomerang, teleports to the hero, and plants a ring of scythes around the hero.
class EnemyGrimReaper : public EventBoss {
public:
    const Template *bulletSkill1 = nullptr, *bulletSkill3 = nullptr, *alertPrefab = nullptr, *markPrefab = nullptr;
    Object* shoot = nullptr;
    Overlap* castSkill2 = nullptr;  // slash after a teleport
    FIELDS(bulletSkill1, bulletSkill3, alertPrefab, markPrefab, shoot, castSkill2)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstDelay = config.EnemyGrimReaper_CooldownSkill1,
             .Cooldown = config.EnemyGrimReaper_CooldownSkill1,
             .Action = [this] { return ThrowScythe(); }},
            {.FirstDelay = config.EnemyGrimReaper_CooldownSkill2,
             .Cooldown = config.EnemyGrimReaper_CooldownSkill2,
             .Action = [this] { return TeleportToHero(); }},
            {.FirstDelay = config.EnemyGrimReaper_CooldownSkill3,
             .Cooldown = config.EnemyGrimReaper_CooldownSkill3,
             .Action = [this] { return PlayAttackAnimation("Skill3", [this] { RunParallelAction(PlantScythes()); }); }},
        };
        Listen(On::GrimReaperCooldown, &EnemyGrimReaper::OnGrimReaperCooldown);
    }
    bool IsAlignedWithTarget() const override { return IsNearTarget(4); }
    void PostDeathEvent(EnemyDieData death) override {
        if (death.WasKilled) FirebaseManager::OnKillBossGrimReaper();
        EventBoss::PostDeathEvent(death);
    }

    DropParams GetDropParams() const override {
        const GameConfig& config = Tuning();
        int itemValue = config.Halloween_BossDropPumpkinMul * config.Halloween_PumpkinDropNumber;
        return {.Type = LootType::Pumpkin,
                .HealthPercent = config.Halloween_PercentHealthGrimReaperDrop,
                .Count = config.Halloween_PercentHealthGrimReaperDropNumber,
                .Value = itemValue,
                .KillCount = config.Halloween_KillGrimReaperDropNumber,
                .KillValue = itemValue,
                .Radius = config.Halloween_BossDropPumpkinRadius,
                .Interval = .05f,
                .Motion = {.Height = 4, .Duration = 1.2f, .ItemName = "PumpkinBoss"}};
    }

private:
    void OnGrimReaperCooldown(int seconds) { SetRemainingTime(seconds, Tuning().Halloween_PanicTime); }

    Routine ThrowScythe() {
        const GameConfig& config = Tuning();
        auto animation = PlayAnimation("Skill1");
        co_await animation.WaitForEvent("attack");
        float halfDuration = config.EnemyGrimReaper_BoomerangTime / 2;
        Point start = shoot->WorldPosition();
        Point turningPoint =
            start + Direction(GetHeroPosition() - start) * (config.EnemyGrimReaper_BoomerangSpeed * halfDuration);
        float damageFactor = config.EnemyGrimReaper_CastSkill1DmgMul;
        Object& scythe =
            TriggerBlast(bulletSkill1, start, damageFactor, 1, config.EnemyGrimReaper_BoomerangTime)->Owner();
        Motion motion{.Seconds = halfDuration, .Curve = Ease::Linear};
        MoveToWorld(scythe, turningPoint, motion).OnComplete([&scythe, start, motion] {
            MoveToWorld(scythe, start, motion);
        });
        double returnTime = Time::Now() + config.EnemyGrimReaper_BoomerangTime;
        co_await animation;
        LoopAnimation("Idle_B");
        co_await Seconds(float(returnTime - Time::Now()));
        co_await PlayAnimation("Idle_B_to_Idle");
    }

    Routine TeleportToHero() {
        const GameConfig& config = Tuning();
        co_await PlayAnimation("Skill2_Teleport");
        Hold hiddenHold = HideBoss();
        Object& marker = SpawnMarker(*alertPrefab, GetHeroPosition(), scale);
        Hold markerHold = Pool::KeepSpawned(marker);
        float followDuration = config.EnemyGrimReaper_InvisibleTime - config.EnemyGrimReaper_InterruptTime;
        for (float remaining = followDuration; remaining > 0; remaining -= Time::Delta()) {
            marker.SetWorldPosition(GetHeroPosition());
            co_await NextStep();
        }
        co_await Seconds(config.EnemyGrimReaper_InterruptTime);
        Owner().SetWorldPosition(marker.WorldPosition());
        hiddenHold.Release();
        markerHold.Release();
        co_await PlayAttackAnimation("Skill2_Damage", [this, &config] {
            InitStrike(*castSkill2, config.EnemyGrimReaper_CastSkill2DmgMul);
            castSkill2->Ray();
        });
    }

    // Shows a ring of markers, then spawns a scythe at each marker that still exists.
    Routine PlantScythes() {
        const GameConfig& config = Tuning();
        std::vector<Ref<Object>> scytheMarkers;
        std::vector<Point> positions = GetRandomPositionWithoutOverlapping(
            GetHeroPosition(), config.EnemyGrimReaper_ScytheSpawnRadius,
            config.EnemyGrimReaper_ScytheDistanceBetweenObject, config.EnemyGrimReaper_ScytheNumber);
        for (Point position : positions) {
            Object& marker = SpawnMarker(*markPrefab, position);
            ReleaseOnDeath(marker);
            scytheMarkers.push_back(&marker);
        }
        co_await Seconds(config.EnemyGrimReaper_ScytheAlertTime);
        for (Object* marker : scytheMarkers) {
            if (!marker) continue;
            float damageFactor = config.EnemyGrimReaper_ScytheDmgMul;
            TriggerBlast(bulletSkill3, marker->WorldPosition(), damageFactor, 1,
                         config.EnemyGrimReaper_ScytheDestroyTime);
        }
        ClearMarkers();
    }
};
COMPONENT(EnemyGrimReaper, EventBoss)
