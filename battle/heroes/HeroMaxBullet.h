#pragma once
#include "battle/Strike.h"

// Flies straight on and strikes whom it touches, so many of them.
//
//     Ability/Max/Bullet   HeroMaxBullet  Area .2 sees=HitEnemy,HitHero enter=OnTouch  AutoDestroyObject 1
class HeroMaxBullet : public Component, public Strike {
public:
    ACTIONS(OnTouch)
    Callback<const Point&> HitCallback;  // hears where it has struck; only for this flight

    void Set(const Strike& strike, float degrees, float speed, int targets);

private:
    void OnTouch(Collider& who);

    int left = 0;
};
