#pragma once
#include "battle/fight/Strike.h"

// A beam from its object's place to the right. It strikes whom it covers again and again, for as long as it is there.
class StraightXRay : public Component, public Strike {
public:
    Vec Size{7, .7f};
    float Every = .4f;     // seconds between its strikes
    bool OnEntry = false;  // it also strikes whoever comes into it, from its first step on
    FIELDS(Size, Every, OnEntry)

    // From now on, but not while that tag is paused. Whoever turned it on may change the strike meanwhile.
    void Shine(const Strike& strike, const Tag& with = {});
    // Turns to somebody wherever he goes; where he was last, or to that place, without him.
    void Follow(Ref<Collider> target, Point aim) { Run(Following(target, aim)); }

private:
    Routine Following(Ref<Collider> target, Point aim);
    Routine Striking();
    std::vector<Collider*> Covered() const;
};
