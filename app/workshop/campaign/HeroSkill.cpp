#include "app/workshop/campaign/HeroSkill.h"

#include "app/workshop/TestBattle.h"
#include "app/workshop/abilities/AbilityTrial.h"
#include "framework/Constant.h"

HeroSkill HeroSkill::Of(HeroType hero) {
    BeginBattle();  // loads what there is to learn
    const AbilityEntity& skill = *Base::Ability.Find(Constant::HeroAbilityMin + int(hero));
    Growth ultimate = Growth::AllOf(skill).back();
    auto damage = [&](AbilityTrial::Foes foes) {
        return AbilityTrial::Play(skill, ultimate, foes).Damage / AbilityTrial::Seconds;
    };
    return {damage(AbilityTrial::Foes::Crowd), damage(AbilityTrial::Foes::Boss)};
}
