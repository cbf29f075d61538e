#pragma once
#include "battle/fight/Strike.h"

// A beam that starts at its object and points in the direction of the object's rotation. It strikes repeatedly while it
// is active.
class StraightXRay : public Component, public Strike {
public:
    Vec Size{7, .7f};
    float Every = .4f;     // seconds between two strikes
    bool OnEntry = false;  // also strikes new targets immediately
    FIELDS(Size, Every, OnEntry)

    // Starts the beam. It pauses together with `tag`. The caller may change the strike later.
    void StartBeam(const Strike& strike, const Tag& tag = {});
    // Keeps the beam pointed at a target. When the target is gone, the beam points at its last position, or at
    // `fallbackPosition` if there was no target.
    void Follow(Ref<Collider> target, Point fallbackPosition) { Run(FollowTarget(target, fallbackPosition)); }

private:
    Routine FollowTarget(Ref<Collider> target, Point fallbackPosition);
    Routine StrikeRepeatedly();
    std::vector<Collider*> FindCoveredTargets() const;
};
