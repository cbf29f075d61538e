#pragma once
#include "engine/physics/Physics.h"

// One can see through the pictures below it while somebody stands behind them.
//
//     Tree        BlurSprites
//       crown     pic=Map/Crown
//       behind    Area 1.2 sees=HitHero,HitEnemy enter=OnBlur exit=OffBlur
//
// What is large stays as it is until the hero is near, whoever stands behind it:
//
//       near      Area 4 sees=HitHero enter=OnNear exit=OffNear
class BlurSprites : public Component {
public:
    Area* behind = nullptr;
    Area* near = nullptr;
    FIELDS(behind, near)
    ACTIONS(OnBlur, OffBlur, OnNear, OffNear)

    void OnBlur();
    void OffBlur();
    void OnNear();
    void OffNear();

protected:
    void OnEnable() override;

private:
    int hidden = 0, heroes = 0;  // how many there are
};
