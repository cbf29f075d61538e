#pragma once
#include "battle/map/Breakable.h"

// A crate that falls on a parachute. Heroes can open it after it has landed.
class Ark : public Breakable {
public:
    Area* touch = nullptr;
    Object* chute = nullptr;
    FIELDS(touch, chute)

    bool CollectsAutomatically = false;  // the loot flies to the player automatically

    // What happens to a crate when it lands. A closed crate waits for a hero.
    enum class Landing { StaysClosed, BreaksOpen };
    // Falls from above the screen to `position`.
    void FallTo(Point position, float speed, Landing landing) { Run(FallAndLand(position, speed, landing)); }

protected:
    void DropContent(Point position) override;
    // Enables the contact with heroes, which can open the crate only on the ground.
    virtual void SetLanded(bool isLanded) { touch->SetEnabled(isLanded); }

private:
    Routine FallAndLand(Point position, float speed, Landing landing);
};

// A plane that crosses the screen and drops crates around a fighter.
class SupportPlane : public Component {
public:
    const Template* ark = nullptr;
    FIELDS(ark)

    struct Delivery {
        // Dropped one after the other. In boss levels, these crates open automatically.
        std::vector<LootData> SequentialCrates;
        std::vector<LootData> SimultaneousCrates;  // dropped together after `SequentialCrates`
        Vec DistanceRange;                         // minimum and maximum distance from the fighter
        float CrateInterval = 0;                   // seconds between two sequential crates
        float FallSpeed = 0;                       // units per second at which crates fall
        bool CollectsAutomatically = false;        // the loot flies to the player automatically
        Ref<Human> Recipient;                      // the fighter who receives the crates; null = the player
    };
    // Starts the flight. The plane is released when it has crossed the screen.
    void Set(const Delivery& delivery) { Run(FlyAndDropCrates(delivery)); }

private:
    Routine FlyAndDropCrates(Delivery delivery);
    void DropCrate(const LootData& loot, const Delivery& delivery, Ark::Landing landing);
};
