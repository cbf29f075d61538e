#include "battle/enemies/bosses/EnemyGrimReaper.h"

#include "battle/enemies/Warning.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"
#include "services/analytics/FirebaseManager.h"

COMPONENT(EnemyGrimReaper, EventBoss);

void EnemyGrimReaper::OnWake() {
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

EventBoss::DropParams EnemyGrimReaper::GetDropParams() const {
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

void EnemyGrimReaper::PostDeathEvent(EnemyDieData death) {
    if (death.WasKilled) FirebaseManager::OnKillBossGrimReaper();
    EventBoss::PostDeathEvent(death);
}

// Disappears, follows the hero as a marker on the ground, and strikes where the marker has stopped. If the boss
// dies in the meantime, the holds make it visible again and remove the marker.
Routine EnemyGrimReaper::TeleportToHero() {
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

Routine EnemyGrimReaper::KeepAtHeroPosition(Object* marker, float duration) {
    for (float remainingTime = duration; remainingTime > 0; remainingTime -= Time::Delta()) {
        marker->SetWorldPosition(GetHeroPosition());
        co_await NextStep();
    }
}
