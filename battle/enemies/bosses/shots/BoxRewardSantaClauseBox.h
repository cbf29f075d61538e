#pragma once
#include "battle/fight/Hit.h"
#include "engine/physics/Physics.h"
#include "engine/world/Template.h"

// A gift that falls from the sky and lies there for a while. Who opens it finds coins, diamonds or a ticking bomb.
class BoxRewardSantaClauseBox : public Component, public IBreak {
public:
    Area* touch = nullptr;
    Object* wrappings = nullptr;  // one of its parts is shown
    const Template *bomb = nullptr, *burst = nullptr;
    FIELDS(touch, wrappings, bomb, burst)
    ACTIONS(OnTouch)

    // Falls from one place to the other. It can be opened once it is there.
    void Set(Point from, Point to, float speed);
    void OnBreak(DamageData) override { Open(); }

private:
    void OnTouch(Collider&) { Open(); }
    Routine Spoil();
    void Open();
    void LightBomb(Point where);
};
