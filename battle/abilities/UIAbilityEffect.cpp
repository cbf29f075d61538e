/*
 * Fills in the icon and the optional name of an ability, then animates the object and returns it
 * to the pool.
 */
#include "battle/abilities/UIAbilityEffect.h"

#include "engine/world/Pool.h"
#include "engine/world/Tween.h"

COMPONENT(UIAbilityEffect);

void UIAbilityEffect::Set(const AbilityEntity& ability) {
    imgIcon->SetPicture("IconAbility/" + ability.GetIconName());
    if (txtName) txtName->SetTerm("Ability_Name/" + std::to_string(ability.Index));
    Run(PlayAnimation());
}

Routine UIAbilityEffect::PlayAnimation() {
    constexpr Vec rise{0, .5f};
    Owner().Scale = {};
    // Not awaited, so the growth overlaps with the first quarter of the one-second rise.
    ScaleTo(Owner(), {1, 1}, {.Seconds = .25f, .Curve = Ease::OutBack});
    co_await MoveTo(Owner(), Owner().Position + rise, {.Seconds = 1, .Curve = Ease::OutCubic});
    co_await ScaleTo(Owner(), {}, {.Seconds = .15f});
    Pool::Release(Owner());
}
