#pragma once
#include "engine/physics/Physics.h"

// Makes the pictures of its children transparent while a fighter is behind them.
//
// Usage in a template:
//
//     Tree        BlurSprites
//       crown     pic=Map/Crown
//       behind    Area 1.2 sees=HitHero enter=OnBlur exit=OffBlur
class BlurSprites : public Component {
public:
    ACTIONS(OnBlur, OffBlur)

    void OnBlur();
    void OffBlur();

private:
    int hiddenFighterCount = 0;
};
