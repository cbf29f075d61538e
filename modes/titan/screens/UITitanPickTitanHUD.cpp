#include "modes/titan/screens/UITitanPickTitanHUD.h"

#include "engine/sound/Sound.h"
#include "engine/world/Showing.h"
#include "engine/world/Tween.h"
#include "modes/shared/freeforall/FreeForAll.h"

COMPONENT(UITitanPickTitanHUD, UIView)

Routine UITitanPickTitanHUD::WaitForOthers() {
    Hold shown = Showing(*waiting);
    co_await Seconds(2);
}

Routine UITitanPickTitanHUD::Spin(const Hero* titan) {
    constexpr size_t rounds = 3;
    constexpr float faceSeconds = .1f, restSeconds = 2;
    Hold shown = Showing(*content);
    std::vector<Hero*> listHeroes = FreeForAll::S()->Heroes();
    size_t faces = rounds * listHeroes.size() + size_t(std::ranges::find(listHeroes, titan) - listHeroes.begin());
    for (size_t i = 0; i < faces; i++) {
        ShowHero(*listHeroes[i % listHeroes.size()]);
        Sound::Play("UICommon/reward_item", .5f);
        co_await Seconds(faceSeconds);
    }

    ShowHero(*titan);
    crowned->SetActive(true);
    txtName->Owner().Scale = {3, 3};
    ScaleTo(txtName->Owner(), {1, 1}, {.Seconds = .2f, .Curve = Ease::InBack});
    co_await Seconds(restSeconds);
}

void UITitanPickTitanHUD::ShowHero(const Hero& hero) {
    iconTitanImg->Set("AvatarSkin/" + std::to_string(hero.Skin));
    txtName->Set(hero.Name);
}
