#include "battle/enemies/Warning.h"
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
             {"StrikesOnEntry", "true"}, {"StrikeInterval", "1"});

// A boss that throws its scythe like a boomerang, teleports to the hero, and plants a ring of scythes around the hero.
class EnemyGrimReaper : public EventBoss {
public:
    // A flying and a planted scythe, and the markers for a teleport and for a planted scythe.
    const Template *bulletSkill1 = nullptr, *bulletSkill3 = nullptr, *alertPrefab = nullptr, *markPrefab = nullptr;
    Object* shoot = nullptr;
    Overlap* castSkill2 = nullptr;  // strikes after a teleport
    FIELDS(bulletSkill1, bulletSkill3, alertPrefab, markPrefab, shoot, castSkill2)

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        Skills = {
            {.FirstUseDelay = config.EnemyGrimReaper_CooldownSkill1,
             .Cooldown = config.EnemyGrimReaper_CooldownSkill1,
             .Action = [this] { return ThrowScythe(); }},
            {.FirstUseDelay = config.EnemyGrimReaper_CooldownSkill2,
             .Cooldown = config.EnemyGrimReaper_CooldownSkill2,
             .Action = [this] { return TeleportToHero(); }},
            {.FirstUseDelay = config.EnemyGrimReaper_CooldownSkill3,
             .Cooldown = config.EnemyGrimReaper_CooldownSkill3,
             .Animation = "Skill3",
             .OnStrike = [this] { RunParallelAction(PlantScythes()); }},
        };
        Listen(On::GrimReaperCooldown, &EnemyGrimReaper::OnEscapeCountdown);
    }
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/4); }
    void PostDeathEvent(EnemyDieData death) override {
        if (death.WasKilled) FirebaseManager::OnKillBossGrimReaper();
        EventBoss::PostDeathEvent(death);
    }

    DropParams GetDropParams() const override {
        const GameConfig& config = Tuning();
        const DropMotion largePumpkin{.Height = 4, .Duration = 1.2f, .TemplateName = "PumpkinBoss"};
        const int pumpkinsPerItem = config.Halloween_BossDropPumpkinMul * config.Halloween_PumpkinDropNumber;
        return {.Type = LootType::Pumpkin,
                .HealthLossPerDrop = config.Halloween_PercentHealthGrimReaperDrop,
                .ItemsPerDrop = config.Halloween_PercentHealthGrimReaperDropNumber,
                .ItemValue = pumpkinsPerItem,
                .ItemCountAfterKill = config.Halloween_KillGrimReaperDropNumber,
                .ItemValueAfterKill = pumpkinsPerItem,
                .Radius = config.Halloween_BossDropPumpkinRadius,
                .Interval = .05f,
                .Motion = largePumpkin};
    }

private:
    void OnEscapeCountdown(int secondsUntilEscape) {
        SetRemainingTime(secondsUntilEscape, Tuning().Halloween_PanicTime);
    }

    Routine ThrowScythe() {
        auto throwing = PlayAnimation("Skill1");
        co_await throwing.WaitForEvent("attack");
        const float flightDuration = Tuning().EnemyGrimReaper_BoomerangTime;
        const double scytheReturnTime = Time::Now() + flightDuration;
        StartScytheFlight(flightDuration);
        co_await throwing;
        LoopAnimation("Idle_B");
        co_await Seconds(float(scytheReturnTime - Time::Now()));
        co_await PlayAnimation("Idle_B_to_Idle");
    }

    // Makes a scythe fly towards the hero and back. It damages all targets on its way.
    void StartScytheFlight(float flightDuration) {
        const Point handPosition = shoot->WorldPosition();
        const Direction towardsHero(GetHeroPosition() - handPosition);
        const float durationOneWay = flightDuration / 2;
        const Point turningPoint =
            handPosition + towardsHero * (Tuning().EnemyGrimReaper_BoomerangSpeed * durationOneWay);
        const AreaParams scytheParams{
            .Area = bulletSkill1, .Position = handPosition, .DamageFactor = Tuning().EnemyGrimReaper_CastSkill1DmgMul};
        Object& scythe = SpawnDamageArea(scytheParams, flightDuration)->Owner();
        const Motion motion{.Seconds = durationOneWay, .Curve = Ease::Linear};
        auto flyBack = [&scythe, handPosition, motion] { MoveToWorld(scythe, handPosition, motion); };
        MoveToWorld(scythe, turningPoint, motion).OnComplete(flyBack);
    }

    // Disappears, follows the hero as a marker on the ground, and strikes where the marker has stopped. If the boss
    // dies in the meantime, the holds make it visible again and remove the marker.
    Routine TeleportToHero() {
        co_await PlayAnimation("Skill2_Teleport");
        ScopedHold hiddenHold = HideBoss();
        Object& marker = SpawnMarker(*alertPrefab, GetHeroPosition(), scale);
        ScopedHold markerHold = Pool::KeepSpawned(marker);
        const float followDuration = Tuning().EnemyGrimReaper_InvisibleTime - Tuning().EnemyGrimReaper_InterruptTime;
        co_await KeepAtHeroPosition(&marker, followDuration);
        Warning::FillUp(marker, Tuning().EnemyGrimReaper_InterruptTime);
        co_await Seconds(Tuning().EnemyGrimReaper_InterruptTime);
        Owner().SetWorldPosition(marker.WorldPosition());
        hiddenHold.Release();
        markerHold.Release();
        co_await PlayAttackAnimation("Skill2_Damage", [this] { Slash(); });
    }

    Routine KeepAtHeroPosition(Object* marker, float duration) {
        for (float remainingTime = duration; remainingTime > 0; remainingTime -= Time::Delta()) {
            marker->SetWorldPosition(GetHeroPosition());
            co_await NextStep();
        }
    }

    void Slash() { StartAreaAttack(*castSkill2, Tuning().EnemyGrimReaper_CastSkill2DmgMul); }

    // Shows a ring of markers, then plants a scythe at each marker that still exists.
    Routine PlantScythes() {
        const std::vector<Ref<Object>> scytheMarkers = SpawnMarkersAroundHero();
        co_await Seconds(Tuning().EnemyGrimReaper_ScytheAlertTime);
        for (const Object* marker : scytheMarkers)
            if (marker) PlantScythe(marker->WorldPosition());
        ClearMarkers();
    }

    // Returns random positions on a circle around the hero.
    std::vector<Point> GetScythePositions() const {
        const GameConfig& config = Tuning();
        return GetRandomPositionWithoutOverlapping(GetHeroPosition(), config.EnemyGrimReaper_ScytheSpawnRadius,
                                                   config.EnemyGrimReaper_ScytheDistanceBetweenObject,
                                                   config.EnemyGrimReaper_ScytheNumber);
    }

    std::vector<Ref<Object>> SpawnMarkersAroundHero() {
        std::vector<Ref<Object>> scytheMarkers;
        for (Point position : GetScythePositions()) {
            Object& marker = SpawnMarker(*markPrefab, position);
            Warning::FillUp(marker, Tuning().EnemyGrimReaper_ScytheAlertTime);
            RemoveWhenBossDies(marker);
            scytheMarkers.push_back(&marker);
        }
        return scytheMarkers;
    }

    void PlantScythe(Point position) {
        SpawnDamageArea(
            {.Area = bulletSkill3, .Position = position, .DamageFactor = Tuning().EnemyGrimReaper_ScytheDmgMul},
            Tuning().EnemyGrimReaper_ScytheDestroyTime);
    }
};
COMPONENT(EnemyGrimReaper, EventBoss);
