#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"
#include "panels/UIView.h"

// Introduces a hero whom the player has just won, also once more: first his shadow, then he himself with his name and
// skill.
class UINewHero : public UIBackableView {
public:
    Puppet *heroAppearGraphic = nullptr, *heroGraphic = nullptr;
    Text *title = nullptr, *txtName = nullptr, *txtNameSkill = nullptr, *txtDescSkill = nullptr;
    Image* imgIconSkill = nullptr;
    Object* revealed = nullptr;  // all that comes with him
    FIELDS_AFTER(UIBackableView, heroAppearGraphic, heroGraphic, title, txtName, txtNameSkill, txtDescSkill,
                 imgIconSkill, revealed)

    using UIBackableView::Show;
    // The callback runs once, when the panel has closed.
    void Show(int heroId, bool isNew, std::function<void()> hideCallback = {});
    void Hide() override;
    // Not before he is revealed.
    bool AndroidBackClick() override { return revealed->IsSelfActive() && UIBackableView::AndroidBackClick(); }

private:
    Routine PlayIntroduction();

    std::function<void()> hideCallback;
};
