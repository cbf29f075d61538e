#pragma once
#include "engine/world/Object.h"
#include "engine/world/Tween.h"

// One of the levels on a card.
class StarIconImage : public Component {
public:
    Object *iconStarActive = nullptr, *iconStarInActive = nullptr;
    FIELDS(iconStarActive, iconStarInActive)

    void SetImage(bool active);
    // The level that would come next blinks.
    void SetImageHint();

private:
    Tween blinking;
};
