#pragma once
#include "battle/enemies/bosses/EventBoss.h"
#include "battle/enemies/bosses/settings/GrimReaperSettings.h"
#include "engine/base/FieldsOf.h"

// A boss that throws its scythe like a boomerang, teleports to the hero, and plants a ring of scythes around the hero.
// ReaperScythes.cpp contains the two attacks with scythes, and EnemyGrimReaper.cpp everything else.
class EnemyGrimReaper : public EventBoss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override;
    bool IsAlignedWithTarget() const override { return IsTargetCloseOrAtSameHeight(/*closeDistance=*/4); }
    DropParams GetDropParams() const override;
    void PostDeathEvent(EnemyDieData death) override;

private:
    // Called every second. The boss disappears when its time is over, and panics shortly before: it stops fighting.
    void OnEscapeCountdown(int secondsUntilEscape) { SetRemainingTime(secondsUntilEscape, settings.PanicDuration()); }

    Routine ThrowScythe();
    double StartScytheFlight();

    Routine TeleportToHero();
    Routine KeepAtHeroPosition(Object* marker, float duration);

    Routine PlantScythes();
    std::vector<Ref<Object>> SpawnMarkersAroundHero();
    void PlantScythe(Point position);

    GrimReaperSettings settings;
};
