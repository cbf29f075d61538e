/*
 * Keeps a handle to each routine it starts, so that the hero's death can end them.
 */
#include "battle/heroes/LastingAbility.h"

#include "framework/Events.h"

void LastingAbility::OnWake() { Listen(On::DieHero, &LastingAbility::OnDieHero); }

void LastingAbility::KeepUp(Routine routine) {
    // Otherwise handles of finished routines would pile up.
    std::erase_if(kept, [](const RoutineHandle& one) { return !one.IsRunning(); });
    Run(kept.emplace_back(), std::move(routine));
}

void LastingAbility::OnDieHero(const HeroDieData& death) {
    // The event also reports other heroes.
    if (death.Who != hero) return;
    for (const RoutineHandle& one : kept) one.Kill();
}
