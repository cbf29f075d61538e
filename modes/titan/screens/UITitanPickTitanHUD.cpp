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
    co_await ShowHeroesUntil(titan);
    ShowHero(*titan);
    crowned->SetActive(true);
    ShrinkNameToNormalSize();
    co_await Seconds(titanDuration);
}

Routine UITitanPickTitanHUD::ShowHeroesUntil(const Hero* titan) {
    constexpr size_t fullRounds = 3;
    constexpr float pictureDuration = .1f;  // seconds
    constexpr float volume = .5f;
    const std::vector<Hero*> listHeroes = FreeForAll::GetCurrent()->GetHeroes();
    const size_t titanIndex = size_t(std::ranges::find(listHeroes, titan) - listHeroes.begin());
    const size_t pictureCount = fullRounds * listHeroes.size() + titanIndex;
    for (size_t i = 0; i < pictureCount; i++) {
        ShowHero(*listHeroes[i % listHeroes.size()]);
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
