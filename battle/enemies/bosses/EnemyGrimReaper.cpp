#include "battle/enemies/Warning.h"
#include "battle/enemies/bosses/EventBoss.h"
#include "battle/enemies/bosses/settings/GrimReaperSettings.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Events.h"
#include "services/analytics/FirebaseManager.h"

// A boss that throws its scythe like a boomerang, teleports to the hero, and plants a ring of scythes around the hero.
class EnemyGrimReaper : public EventBoss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.ThrowCooldown(),
             .Cooldown = settings.ThrowCooldown(),
             .Action = [this] { return ThrowScythe(); }},
            {.FirstUseDelay = settings.TeleportCooldown(),
             .Cooldown = settings.TeleportCooldown(),
             .Action = [this] { return TeleportToHero(); }},
            {.FirstUseDelay = settings.PlantingCooldown(),
             .Cooldown = settings.PlantingCooldown(),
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
        const DropMotion largePumpkin{.Height = 4, .Duration = 1.2f, .TemplateName = "PumpkinBoss"};
        return {.Type = LootType::Pumpkin,
                .HealthLossPerDrop = settings.HealthLossPerDrop(),
                .ItemsPerDrop = settings.ItemsPerDrop(),
                .ItemValue = settings.PumpkinsPerItem(),
                .ItemCountAfterKill = settings.ItemCountAfterKill(),
                .ItemValueAfterKill = settings.PumpkinsPerItem(),
                .Radius = settings.DropRadius(),
                .Interval = .05f,
                .Motion = largePumpkin};
    }

private:
    // Called every second. The boss disappears when its time is over, and panics shortly before: it stops fighting.
    void OnEscapeCountdown(int secondsUntilEscape) { SetRemainingTime(secondsUntilEscape, settings.PanicDuration()); }

    Routine ThrowScythe() {
        auto throwing = PlayAnimation("Skill1");
        co_await throwing.WaitForEvent("attack");
        const double scytheReturnTime = StartScytheFlight();
        co_await throwing;
        LoopAnimation("Idle_B");
        co_await Seconds(float(scytheReturnTime - Time::Now()));
        co_await PlayAnimation("Idle_B_to_Idle");
    }

    // Makes a scythe fly towards the hero and back. It damages all targets on its way. Returns the game time at which
    // it is back.
    double StartScytheFlight() {
        const float flightDuration = settings.ScytheFlightDuration();
        const Point handPosition = settings.Hand()->WorldPosition();
        const Direction towardsHero(GetHeroPosition() - handPosition);
        const Point turningPoint = handPosition + towardsHero * (settings.ScytheSpeed() * (flightDuration / 2));
        const AreaParams scytheParams{.Area = settings.FlyingScythe(),
                                      .Position = handPosition,
                                      .DamageFactor = settings.FlyingScytheDamageFactor()};
        Overlap* scythe = SpawnDamageArea(scytheParams, flightDuration);
        FlyThereAndBack(scythe->Owner(), handPosition, turningPoint, flightDuration);
        return Time::Now() + flightDuration;
    }

    // The flight ends early if the object is released, because animations end with their object.
    static void FlyThereAndBack(Object& object, Point start, Point turningPoint, float duration) {
        const Motion oneWay{.Seconds = duration / 2, .Curve = Ease::Linear};
        auto flyBack = [&object, start, oneWay] { MoveToWorld(object, start, oneWay); };
        MoveToWorld(object, turningPoint, oneWay).OnComplete(flyBack);
    }

    // Disappears, follows the hero as a marker on the ground, and strikes where the marker has stopped. If the boss
    // dies in the meantime, the holds make it visible again and remove the marker.
    Routine TeleportToHero() {
        co_await PlayAnimation("Skill2_Teleport");
        ScopedHold hiddenHold = HideBoss();
        Object& marker = SpawnMarker(*settings.TeleportMarker(), GetHeroPosition(), scale);
        ScopedHold markerHold = Pool::KeepSpawned(marker);
        const float followDuration = settings.InvisibilityDuration() - settings.TeleportWarningDuration();
        co_await KeepAtHeroPosition(&marker, followDuration);
        Warning::FillUp(marker, settings.TeleportWarningDuration());
        co_await Seconds(settings.TeleportWarningDuration());
        Owner().SetWorldPosition(marker.WorldPosition());
        hiddenHold.Release();
        markerHold.Release();
        co_await PlayAttackAnimation("Skill2_Damage",
                                     [this] { StartAreaAttack(*settings.SlashArea(), settings.SlashDamageFactor()); });
    }

    Routine KeepAtHeroPosition(Object* marker, float duration) {
        for (float remainingTime = duration; remainingTime > 0; remainingTime -= Time::Delta()) {
            marker->SetWorldPosition(GetHeroPosition());
            co_await NextStep();
        }
    }

    // Shows a ring of markers, then plants a scythe at each marker that still exists.
    Routine PlantScythes() {
        const std::vector<Ref<Object>> scytheMarkers = SpawnMarkersAroundHero();
        co_await Seconds(settings.PlantingWarningDuration());
        for (const Object* marker : scytheMarkers)
            if (marker) PlantScythe(marker->WorldPosition());
        ClearMarkers();  // otherwise, they would stay until the boss dies
    }

    std::vector<Ref<Object>> SpawnMarkersAroundHero() {
        const std::vector<Point> positions = GetRandomPositionWithoutOverlapping(
            GetHeroPosition(), settings.RingRadius(), settings.MinScytheSpacing(), settings.PlantedScytheCount());
        std::vector<Ref<Object>> scytheMarkers;
        for (Point position : positions) {
            Object& marker = SpawnMarker(*settings.ScytheMarker(), position);
            Warning::FillUp(marker, settings.PlantingWarningDuration());
            RemoveWhenBossDies(marker);
            scytheMarkers.push_back(&marker);
        }
        return scytheMarkers;
    }

    void PlantScythe(Point position) {
        SpawnDamageArea({.Area = settings.PlantedScythe(),
                         .Position = position,
                         .DamageFactor = settings.PlantedScytheDamageFactor()},
                        settings.PlantedScytheDuration());
    }

    GrimReaperSettings settings;
};
COMPONENT(EnemyGrimReaper, EventBoss);
