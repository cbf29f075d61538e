/*
 * Measures a hero's ability as an ultimate in two separate trials, and converts the total damage
 * of each to damage per second by dividing it by the length of a trial.
 */
#include "app/workshop/campaign/HeroSkillDamage.h"

#include "app/workshop/TestBattle.h"
#include "app/workshop/abilities/AbilityTrial.h"
#include "framework/Constant.h"

namespace {
const AbilityEntity& GetSignatureAbility(HeroType hero) { return Base::Ability[Constant::HeroAbilityMin + int(hero)]; }
}  // namespace

HeroSkillDamage HeroSkillDamage::Measure(HeroType hero) {
    // The tables must be loaded before the lookup below reads Base::Ability.
    LoadTables();
    const AbilityEntity& ability = GetSignatureAbility(hero);
    const AbilityStage ultimate = AbilityStage::CreateUltimate(ability);
    auto measureDamagePerSecond = [&](AbilityTrial::Opponents opponents) {
        return AbilityTrial::Run(ability, ultimate, opponents).Damage / AbilityTrial::Seconds;
    };
    return {.PerSecondToCrowd = measureDamagePerSecond(AbilityTrial::Opponents::Crowd),
            .PerSecondToBoss = measureDamagePerSecond(AbilityTrial::Opponents::Boss)};
}
