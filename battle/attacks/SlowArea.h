#pragma once
#include "battle/fight/Hit.h"
#include "engine/physics/Physics.h"

// Slows whoever stands in the area beside it: swamps, ice, webs. Of several of one agent the first that is left ends
// the slow.
//
//     Swamp   Area 1.2 sees=HitHero,HitEnemy enter=OnSlowEnter exit=OnSlowExit  SlowArea agent=Swamp percent=.5
class SlowArea : public Component {
public:
    ObjectTag Agent = ObjectTag::None;
    float Percent = 0;     // of the move speed that it takes
    float Duration = 0;    // seconds at the most; 0: as long as one stands there
    bool IsColor = false;  // whether it tints blue
    FIELDS(Agent, Percent, Duration, IsColor)
    ACTIONS(OnSlowEnter, OnSlowExit)
    Ref<Human> Source;  // whoever laid it, and who is with him, walks freely

    void OnSlowEnter(Collider& other);
    void OnSlowExit(Collider& other);

private:
    std::vector<Collider*> slowedTargets;  // who stands in it, but whom it spared
};
