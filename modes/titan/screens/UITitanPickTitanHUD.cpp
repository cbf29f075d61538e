#include "modes/titan/screens/UITitanPickTitanHUD.h"

#include "engine/sound/Sound.h"
#include "engine/world/ShowWhileHeld.h"
#include "engine/world/Tween.h"
#include "modes/shared/freeforall/FreeForAll.h"

COMPONENT(UITitanPickTitanHUD, UIView);

Routine UITitanPickTitanHUD::ShowWaitingMessage() {
    constexpr double duration = 2;  // seconds
    const Hold visibleMessage = ShowTemporarily(*waiting);
    co_await Seconds(duration);
}

Routine UITitanPickTitanHUD::RevealTitan(const Hero* titan) {
    constexpr double titanDuration = 2;  // seconds
    const Hold visibleContent = ShowTemporarily(*content);
    co_await ShowHeroesBefore(titan);
    ShowHero(*titan);
    crowned->SetActive(true);
    ShrinkNameToNormalSize();
    co_await Seconds(titanDuration);
}

Routine UITitanPickTitanHUD::ShowHeroesBefore(const Hero* titan) {
    constexpr size_t repetitionCount = 3;   // how often all heroes are shown
    constexpr float pictureDuration = .1f;  // seconds
    constexpr float volume = .5f;
    const std::vector<Hero*> heroes = FreeForAll::GetCurrent()->GetHeroes();
    const size_t heroesBeforeTitan = size_t(std::ranges::find(heroes, titan) - heroes.begin());
    const size_t pictureCount = repetitionCount * heroes.size() + heroesBeforeTitan;
    for (size_t i = 0; i < pictureCount; i++) {
        ShowHero(*heroes[i % heroes.size()]);
        Sound::Play("UICommon/reward_item", volume);
        co_await Seconds(pictureDuration);
    }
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
