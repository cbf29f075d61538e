#include "ui/shop/chests/UINewHero.h"

#include "engine/sound/Sound.h"

void UINewHero::Show(int heroId, bool isNew, std::function<void()> onHidden) {
    latestHideCallback = std::move(onHidden);  // also applies to a panel that is already open
    if (!IsActive()) IntroduceHero(heroId, isNew);
}

void UINewHero::IntroduceHero(int heroId, bool isNew) {
    const std::string id = std::to_string(heroId);
    const Figure* heroFigure = Figure::Find("Winner/" + id);
    heroAppearGraphic->puppet = heroFigure;
    heroGraphic->puppet = heroFigure;
    title->SetTerm(isNew ? "New hero unlocked!" : "Closer to the next star!");
    txtName->SetTerm("Hero_Name/" + id);
    txtNameSkill->SetTerm("Skill_Name/" + id);
    txtDescSkill->SetTerm("Skill_Desc/" + id);
    imgIconSkill->SetPicture("Skill/" + id);
    revealed->SetActive(false);
    heroAppearGraphic->Owner().SetActive(true);
    Show();
    Run(PlayIntroduction());
}

Routine UINewHero::PlayIntroduction() {
    co_await heroAppearGraphic->Play("Introduce").WaitForEvent("Attack");
    Sound::Play("UICommon/eff_congrat");
    heroAppearGraphic->Owner().SetActive(false);
    revealed->SetActive(true);
    heroGraphic->PlayLooping("Idle");
}

void UINewHero::Hide() {
    UIBackableView::Hide();
    const std::function<void()> callback = std::exchange(latestHideCallback, nullptr);
    if (callback) callback();
}

COMPONENT(UINewHero, UIBackableView);
