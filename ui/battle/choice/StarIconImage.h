#pragma once
#include "engine/world/Object.h"
#include "engine/world/Tween.h"

// A star on a card. Each star represents one level of the ability.
class StarIconImage : public Component {
public:
    Object *iconStarActive = nullptr, *iconStarInActive = nullptr;
    FIELDS(iconStarActive, iconStarInActive)

    void SetImage(bool isStarFilled);
    // Makes the star blink to mark the next level.
    void SetImageHint();

private:
    Tween blinking;
};
