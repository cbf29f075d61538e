#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"
#include "panels/UIView.h"

// Introduces a hero that the player has won, even if the player already owned the hero. Shows a shadow first, and then
// the hero with name and skill.
class UINewHero : public UIBackableView {
public:
    Puppet *heroAppearGraphic = nullptr, *heroGraphic = nullptr;
    Text *title = nullptr, *txtName = nullptr, *txtNameSkill = nullptr, *txtDescSkill = nullptr;
    Image* imgIconSkill = nullptr;
    Object* revealed = nullptr;  // everything that appears together with the hero
    FIELDS_AFTER(UIBackableView, heroAppearGraphic, heroGraphic, title, txtName, txtNameSkill, txtDescSkill,
                 imgIconSkill, revealed)

    using UIBackableView::Show;
    // Opens the panel, unless it is already open. `onHidden` runs once, after the panel has closed. It replaces the
    // callback of an earlier call.
    void Show(int heroId, bool isNew, std::function<void()> onHidden = {});
    void Hide() override;
    // Ignores the back key until the hero is visible.
    bool AndroidBackClick() override { return revealed->IsSelfActive() && UIBackableView::AndroidBackClick(); }

private:
    void IntroduceHero(int heroId, bool isNew);
    Routine PlayIntroduction();

    std::function<void()> latestHideCallback;
};
