#pragma once
#include "engine/physics/Physics.h"

// Makes the pictures of its children transparent while a fighter is behind them.
//
// Usage in a template:
//
//     Tree        BlurSprites
//       crown     pic=Map/Crown
//       behind    Area 1.2 sees=HitHero,HitEnemy enter=OnBlur exit=OffBlur
//
// With an area `near`, the pictures become transparent only while a hero is inside of this area:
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
    int hiddenFighterCount = 0;
    int nearbyHeroCount = 0;
};
