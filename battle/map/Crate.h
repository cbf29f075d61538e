#pragma once
#include "battle/map/Breakable.h"
#include "engine/world/Template.h"

// A crate that falls on a parachute. Heroes can open it after it has landed.
class Crate : public Breakable {
public:
    Area* touch = nullptr;
    Object* chute = nullptr;
    FIELDS(touch, chute)

    bool CollectsAutomatically = false;  // the loot flies to the player automatically

    // What happens to a crate when it lands. A closed crate waits for a hero.
    enum class LandingResult { StaysClosed, BreaksOpen };
    // Falls from above the screen to `position`.
    void FallTo(Point position, float speed, LandingResult landing) { Run(FallAndLand(position, speed, landing)); }

protected:
    void DropContent(Point position) override;
    // Called with false at the start of the fall, and with true after the landing. Heroes can open the crate only after
    // it has landed.
    virtual void SetLanded(bool isLanded) { touch->SetEnabled(isLanded); }

private:
    Routine FallAndLand(Point position, float speed, LandingResult landing);
};
using Ark = Crate;  // the name in template files
