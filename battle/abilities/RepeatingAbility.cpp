// The cycle of abilities that activate again after each cooldown.
#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"
#include "engine/view/Puppet.h"
#include "framework/Constant.h"

void RepeatingAbility::OnLevelUp() {
    if (!cycle) RunAbilityRoutine(cycle, ActivateRepeatedly());
}

Routine RepeatingAbility::ActivateRepeatedly() {
    co_await Seconds(GetInitialDelay());
    for (;;) {
        co_await Until([this] { return IsUsable() && ShouldActivate(); });
        const Evolutions evolutions = GetUnlockedEvolutions();
        PlayAttackPose();
        co_await Activate(evolutions);
        co_await Seconds(GetActivationInterval(evolutions));
    }
}

void RepeatingAbility::PlayAttackPose() const {
    const bool isFromCard = Entity->Index < Constant::HeroAbilityMin;
    if (!isFromCard && hero->GetFigure()) hero->GetFigure()->PlayStrikePose();
}
