/*
 * Runs a hero's ability at its last growth stage in two trials, and divides each total damage by
 * the trial's duration in seconds.
 */
#include "app/workshop/campaign/HeroSkill.h"

#include "app/workshop/TestBattle.h"
#include "app/workshop/abilities/AbilityTrial.h"
#include "framework/Constant.h"

HeroSkill HeroSkill::Measure(HeroType hero) {
    StartTestBattle();  // loads the table of abilities
    // The abilities of heroes follow HeroAbilityMin in the order of HeroType.
    const AbilityEntity& skill = *Base::Ability.Find(Constant::HeroAbilityMin + int(hero));
    Growth ultimate = Growth::GetAll(skill).back();
    auto measureDamage = [&](AbilityTrial::Opponents opponents) {
        return AbilityTrial::Run(skill, ultimate, opponents).Damage / AbilityTrial::Seconds;
    };
    return {measureDamage(AbilityTrial::Opponents::Crowd), measureDamage(AbilityTrial::Opponents::Boss)};
}
