// How the routines of an ability pause and end. The tag of a routine decides this.
#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"

void AbstractAbility::RunAbilityRoutine(Routine routine) {
    Run(std::move(routine), hero->GetRoutineGroupTag("Ability"));
}

void AbstractAbility::RunAbilityRoutine(RoutineHandle& handle, Routine routine) {
    Run(handle, std::move(routine), hero->GetRoutineGroupTag("Ability"));
}

ScopedHold AbstractAbility::StartStoppableAbilityRoutine(Routine routine) {
    RoutineHandle handle;
    RunAbilityRoutine(handle, std::move(routine));
    return ScopedHold([handle] { handle.Kill(); });
}

void AbstractAbility::RunUntilHeroDies(Routine routine) { Run(std::move(routine), hero->GetLifetimeRoutineTag()); }
