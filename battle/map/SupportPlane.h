#pragma once
#include "battle/map/Crate.h"

// A plane that crosses the screen and drops crates around a fighter.
class SupportPlane : public Component {
public:
    const Template* ark = nullptr;
    FIELDS(ark)

    // The crates that a plane drops on one flight.
    struct CrateDelivery {
        std::vector<LootData> SequentialCrates;    // loot of the crates that are dropped one after the other
        std::vector<LootData> SimultaneousCrates;  // dropped at the same time, after `SequentialCrates`
        Vec DistanceRange;                         // minimum and maximum distance from the fighter
        float CrateInterval = 0;                   // seconds between two sequential crates
        float FallSpeed = 0;                       // units per second at which crates fall
        bool OpensCratesInBossLevels = true;       // whether sequential crates open automatically in boss levels
        bool CollectsAutomatically = false;        // the loot flies to the player automatically
        Ref<Human> Recipient;                      // the fighter who receives the crates; null = the player
    };
    // Starts the flight. The plane is released when it has crossed the screen.
    void StartDelivery(const CrateDelivery& delivery) { Run(FlyAndDropCrates(delivery)); }

private:
    const Template& CrateTemplate() const { return *ark; }
    Routine FlyAndDropCrates(CrateDelivery delivery);
    Routine DropAllCrates(CrateDelivery delivery);
    void DropCrate(const LootData& loot, const CrateDelivery& delivery, Crate::LandingResult landing);
};
