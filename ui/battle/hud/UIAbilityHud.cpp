#include "ui/battle/hud/UIAbilityHud.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/battle/LevelUp.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "ui/battle/choice/AbilityLook.h"
#include "ui/battle/choice/AbilityRarity.h"

COMPONENT(UIAbilityHud)

void UIAbilityHud::LevelUp() { Run(Roll(), TimingTag::Update); }

Routine UIAbilityHud::Roll() {
    auto& all = *BattleRules::S().Abilities;
    for (int i = 0; i < Tuning().CountAbility; i++) {
        Set(MathExtension::Random(all));
        co_await Seconds(Tuning().StepAbility);
    }
    Player& player = *Player::S();
    int learnt = MathExtension::Random(Base::LevelUp[player.Level].Ability);
    Set(all[learnt]);
    player.Picks.AcceptAbility(learnt);
    co_await Seconds(Tuning().DelayAbility);
    On::LevelUpComplete.Post();
}

void UIAbilityHud::Set(const AbilityEntity& ability) {
    imgIcon->Set(AbilityLook::Icon(ability));
    Get<AbilityRarity>()->Set(ability);
}
