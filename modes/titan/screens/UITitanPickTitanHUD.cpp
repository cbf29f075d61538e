#include "modes/titan/screens/UITitanPickTitanHUD.h"

#include "engine/sound/Sound.h"
#include "engine/world/ShowWhileHeld.h"
#include "engine/world/Tween.h"
#include "modes/shared/freeforall/FreeForAll.h"

COMPONENT(UITitanPickTitanHUD, UIView);

Routine UITitanPickTitanHUD::ShowWaitingMessage() {
    constexpr double duration = 2;  // seconds
    const ScopedHold visibleMessage = ShowTemporarily(*waiting);
    co_await Seconds(duration);
}

Routine UITitanPickTitanHUD::RevealTitan(const Hero* titan) {
    constexpr double titanDuration = 2;  // seconds
    const ScopedHold visibleContent = ShowTemporarily(*content);
    co_await SpinRouletteToTitan(titan);
    ShowHero(*titan);
    crowned->SetActive(true);
    ShrinkNameToNormalSize();
    co_await Seconds(titanDuration);
}

Routine UITitanPickTitanHUD::SpinRouletteToTitan(const Hero* titan) {
    constexpr int completeRounds = 3;
    const std::vector<Hero*> heroes = FreeForAll::GetCurrent()->GetHeroes();
    for (int round = 0; round < completeRounds; round++)
        for (const Hero* hero : heroes) co_await ShowHeroBriefly(hero);
    for (const Hero* hero : heroes) {
        if (hero == titan) co_return;
        co_await ShowHeroBriefly(hero);
    }
}

Routine UITitanPickTitanHUD::ShowHeroBriefly(const Hero* hero) {
    constexpr float duration = .1f;  // seconds
    constexpr float volume = .5f;
    ShowHero(*hero);
    Sound::Play("UICommon/reward_item", volume);
    co_await Seconds(duration);
}

void UITitanPickTitanHUD::ShrinkNameToNormalSize() {
    constexpr Vec startScale{3, 3}, normalScale{1, 1};
    txtName->Owner().Scale = startScale;
    ScaleTo(txtName->Owner(), normalScale, {.Seconds = .2f, .Curve = Ease::InBack});
}

void UITitanPickTitanHUD::ShowHero(const Hero& hero) {
    iconTitanImg->SetPicture("AvatarSkin/" + std::to_string(hero.Skin));
    txtName->SetText(hero.Name);
}
