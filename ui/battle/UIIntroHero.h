#pragma once
#include "content/battle/Hero.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"

// Introduces a hero that the player can try in this run. The battle is paused during the introduction.
class UIIntroHero : public Component {
public:
    Object* content = nullptr;
    Puppet* gaHero = nullptr;
    Image* imgIconSkill = nullptr;  // icon of the hero's special skill
    Text *txtNameHero = nullptr, *txtDescHero = nullptr, *txtNameSkill = nullptr, *txtDescSkill = nullptr;
    float Duration = 3.5f;  // seconds until the introduction closes by itself
    FIELDS(content, gaHero, imgIconSkill, txtNameHero, txtDescHero, txtNameSkill, txtDescSkill, Duration)
    ACTIONS(Hide)

    // Closes the introduction. The battle continues as soon as the player's thumb is back on the joystick.
    void Hide();

protected:
    void OnWake() override;

private:
    void OnHeroIntroductionRequested(HeroType hero);
    Routine PlayHeroIntroduction(HeroType hero);
    Routine WaitWhileUncovered(float duration);
    void ShowHero(HeroType hero);

    RoutineHandle introducing;
};
