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
    void StartBeam(const Strike& strike, const Tag& tag = {});
    // Turns to somebody wherever he goes; where he was last, or to that place, without him.
    void Follow(Ref<Collider> target, Point fallbackPosition) { Run(FollowTarget(target, fallbackPosition)); }

private:
    Routine FollowTarget(Ref<Collider> target, Point fallbackPosition);
    Routine StrikeRepeatedly();
    std::vector<Collider*> FindCoveredTargets() const;
};
