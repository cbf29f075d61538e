#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

class Hero;

// Shows the animations between the choice of abilities and the start of a titan battle. ShowWaitingMessage() and
// RevealTitan() hide their animation when they end or are stopped.
class UITitanPickTitanHUD : public UIView {
public:
    Object* waiting = nullptr;
    Image* iconTitanImg = nullptr;
    Text* txtName = nullptr;
    Object* crowned = nullptr;  // visible when the animation has stopped at the titan
    FIELDS_AFTER(UIView, waiting, iconTitanImg, txtName, crowned)

    // Shows for two seconds that other players are still choosing.
    Routine ShowWaitingMessage();
    // Shows the pictures of all heroes in quick succession and stops at the titan.
    Routine RevealTitan(const Hero* titan);

private:
    // Shows the heroes one after the other, like a roulette. Ends when the titan would be the next hero.
    Routine SpinRouletteToTitan(const Hero* titan);
    Routine ShowHeroBriefly(const Hero* hero);
    void ShowHero(const Hero& hero);
    void ShrinkNameToNormalSize();
};
