#pragma once
#include "battle/fight/Hit.h"
#include "engine/physics/Physics.h"

// Slows all targets inside an area, for example a swamp. The template also needs an Area, which calls OnSlowEnter() and
// OnSlowExit(). `Agent` is the cause of the slow, and a target can have only one slow for each cause. So if two swamps
// overlap, a target that leaves one of them is no longer slowed by the other.
class SlowArea : public Component {
public:
    ObjectTag Agent = ObjectTag::None;
    float Percent = 0;     // lost share of the speed, 0 to 1
    float Duration = 0;    // seconds; 0 = until the target leaves the area
    bool IsColor = false;  // tints the target blue
    FIELDS(Agent, Percent, Duration, IsColor)
    ACTIONS(OnSlowEnter, OnSlowExit)
    Ref<Human> Source;  // fighter that the area does not slow; its allies are not slowed either

    void OnSlowEnter(Collider& enteringTarget);
    void OnSlowExit(Collider& leavingTarget);

private:
    std::vector<Collider*> slowedTargets;  // colliders in the area that were slowed
};
