#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

class Hero;

// What comes between the picks and the titan battle. Both routines clear the screen, however they end.
class UITitanPickTitanHUD : public UIView {
public:
    Object* waiting = nullptr;
    Image* iconTitanImg = nullptr;
    Text* txtName = nullptr;
    Object* crowned = nullptr;  // seen once it stands still
    FIELDS_AFTER(UIView, waiting, iconTitanImg, txtName, crowned)

    // Says for a moment that the others are still picking.
    Routine ShowWaitingForOthers();
    // The faces of all heroes roll by, and stop at that one.
    Routine RevealTitan(const Hero* titan);

private:
    void ShowHero(const Hero& hero);
};
