#pragma once
#include "content/battle/Hero.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"

// Presents the hero that a run lends to the player. The battle stands still meanwhile.
class UIIntroHero : public Component {
public:
    Object* content = nullptr;
    Puppet* gaHero = nullptr;
    Image* imgIconSkill = nullptr;  // of what he does by himself
    Text *txtNameHero = nullptr, *txtDescHero = nullptr, *txtNameSkill = nullptr, *txtDescSkill = nullptr;
    float Lasts = 3.5f;  // seconds, if the player does not go on sooner
    FIELDS(content, gaHero, imgIconSkill, txtNameHero, txtDescHero, txtNameSkill, txtDescSkill, Lasts)
    ACTIONS(Hide)

    void Hide();

protected:
    void OnWake() override;

private:
    void OnShowIntroHero(HeroType hero);
    Routine IntroduceHero(HeroType hero);

    RoutineHandle introducing;
};
