#pragma once
#include "battle/map/Breakable.h"

// A crate on a parachute. It can be opened once it has landed.
class Ark : public Breakable {
public:
    Area* touch = nullptr;
    Object* chute = nullptr;
    FIELDS(touch, chute)

    bool IsCollect = false;  // what is in it flies to the player by itself

    // From above the screen straight down to that place, where it may burst by itself.
    void FallTo(Point position, float speed, bool breaksOnLanding) {
        Run(FallAndLand(position, speed, breaksOnLanding));
    }

protected:
    void DropContent(Point position) override;
    // Nobody can open it while it is in the air.
    virtual void SetLanded(bool landed) { touch->SetEnabled(landed); }

private:
    Routine FallAndLand(Point position, float speed, bool breaksOnLanding);
};

// Crosses the screen, and crates come down around whoever called it.
class SupportPlane : public Component {
public:
    const Template* ark = nullptr;
    FIELDS(ark)

    struct Cargo {
        std::vector<LootData> SingleDrops;  // one after the other; nobody has to open them while there is a boss
        std::vector<LootData> FinalDrops;   // then these all at once
        Vec DistanceRange;                  // how near to him, and how far from him they land
        float Delay = 0;                    // seconds between two
        float Speed = 0;                    // of their fall
        bool IsCollect = false;             // nobody has to fetch what is in them
        Ref<Human> Caller;                  // whoever called the plane; the player if nobody did
    };
    // Sets out with that on board, and is gone when it has crossed the screen.
    void Set(const Cargo& cargo) { Run(FlyAndDropCrates(cargo)); }

private:
    Routine FlyAndDropCrates(Cargo cargo);
    void DropCrate(const LootData& loot, const Cargo& cargo, bool breaksOnLanding);
};
