#include "modes/titan/screens/UITitanPickTitanHUD.h"

#include "engine/sound/Sound.h"
#include "engine/world/ShowWhileHeld.h"
#include "engine/world/Tween.h"
#include "modes/shared/freeforall/FreeForAll.h"

COMPONENT(UITitanPickTitanHUD, UIView)

Routine UITitanPickTitanHUD::ShowWaitingMessage() {
    Hold shown = ShowTemporarily(*waiting);
    co_await Seconds(2);
}

Routine UITitanPickTitanHUD::RevealTitan(const Hero* titan) {
    constexpr size_t rounds = 3;
    constexpr float pictureDuration = .1f, finalDuration = 2;
    Hold shown = ShowTemporarily(*content);
    std::vector<Hero*> listHeroes = FreeForAll::GetCurrent()->GetHeroes();
    size_t pictureCount =
        rounds * listHeroes.size() + size_t(std::ranges::find(listHeroes, titan) - listHeroes.begin());
    for (size_t i = 0; i < pictureCount; i++) {
        ShowHero(*listHeroes[i % listHeroes.size()]);
        Sound::Play("UICommon/reward_item", .5f);
        co_await Seconds(pictureDuration);
    }

    ShowHero(*titan);
    crowned->SetActive(true);
    txtName->Owner().Scale = {3, 3};
    ScaleTo(txtName->Owner(), {1, 1}, {.Seconds = .2f, .Curve = Ease::InBack});
    co_await Seconds(finalDuration);
}

void UITitanPickTitanHUD::ShowHero(const Hero& hero) {
    iconTitanImg->SetPicture("AvatarSkin/" + std::to_string(hero.Skin));
    txtName->SetText(hero.Name);
}
