#include "battle/abilities/UIAbilityEffect.h"

#include "engine/Pool.h"
#include "engine/Tween.h"

COMPONENT(UIAbilityEffect)

void UIAbilityEffect::Set(const AbilityEntity& ability) {
    imgIcon->Set("IconAbility/" + ability.IconName());
    Run(Rise());
}

Routine UIAbilityEffect::Rise() {
    Owner().Scale = {};
    ScaleTo(Owner(), {1, 1}, {.Seconds = .25f, .Curve = Ease::OutBack});
    co_await MoveTo(Owner(), Owner().Position + Vec{0, .5f}, {.Seconds = .7f, .Curve = Ease::OutCubic});
    co_await ScaleTo(Owner(), {}, {.Seconds = .15f});
    Pool::GiveBack(Owner());
}
