#include "app/workshop/campaign/HeroSkillDamage.h"

#include "app/workshop/TestBattle.h"
#include "app/workshop/abilities/AbilityTrial.h"
#include "framework/Constant.h"

HeroSkillDamage HeroSkillDamage::Measure(HeroType hero) {
    LoadTables();
    const AbilityEntity& skill = *Base::Ability.Find(Constant::HeroAbilityMin + int(hero));
    AbilityStage ultimate = AbilityStage::GetStagesToMeasure(skill).back();
    auto measureDamagePerSecond = [&](AbilityTrial::Opponents opponents) {
        return AbilityTrial::Run(skill, ultimate, opponents).Damage / AbilityTrial::Seconds;
    };
    return {.PerSecondToCrowd = measureDamagePerSecond(AbilityTrial::Opponents::Crowd),
            .PerSecondToBoss = measureDamagePerSecond(AbilityTrial::Opponents::Boss)};
}
