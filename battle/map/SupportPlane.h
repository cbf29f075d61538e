#pragma once
#include "battle/map/Breakable.h"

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

// A plane that crosses the screen and drops crates around a fighter.
class SupportPlane : public Component {
public:
    const Template* ark = nullptr;
    FIELDS(ark)

    // The crates that a plane drops on one flight.
    struct CrateDelivery {
        // Loot of the crates that are dropped one after the other. In boss levels, these crates open automatically.
        std::vector<LootData> SequentialCrates;
        std::vector<LootData> SimultaneousCrates;  // dropped at the same time, after `SequentialCrates`
        Vec DistanceRange;                         // minimum and maximum distance from the fighter
        float CrateInterval = 0;                   // seconds between two sequential crates
        float FallSpeed = 0;                       // units per second at which crates fall
        bool CollectsAutomatically = false;        // the loot flies to the player automatically
        Ref<Human> Recipient;                      // the fighter who receives the crates; null = the player
    };
    // Starts the flight. The plane is released when it has crossed the screen.
    void StartDelivery(const CrateDelivery& delivery) { Run(FlyAndDropCrates(delivery)); }

private:
    Routine FlyAndDropCrates(CrateDelivery delivery);
    Routine DropAllCrates(CrateDelivery delivery);
    void DropCrate(const LootData& loot, const CrateDelivery& delivery, Crate::LandingResult landing);
};
