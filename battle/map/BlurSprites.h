#pragma once
#include "engine/world/Object.h"

// One can see through the pictures below it while somebody stands behind them.
//
//     Tree        BlurSprites
//       crown     pic=Map/Crown
//       behind    Area 1.2 sees=HitHero,HitEnemy enter=OnBlur exit=OffBlur
class BlurSprites : public Component {
public:
    ACTIONS(OnBlur, OffBlur)

    void OnBlur();
    void OffBlur();

private:
    int behind = 0;  // how many
};
