#pragma once
#include "battle/fight/Hop.h"
#include "battle/fighters/Hero.h"
#include "content/Loot.h"
#include "engine/world/Tween.h"

class Player;

// Something on the ground. It hops a little when it falls; once a hero is near enough it flies to him.
class Pickup : public Component {
public:
    float Range = .8f;         // how near that is
    bool Exp = false;          // an orb of experience: abilities widen its range, magnets draw it
    std::string Sound;         // heard when it is taken
    bool CaughtInAir = false;  // else it has to land first
    FIELDS(Range, Exp, Sound, CaughtInAir)

    // Jumps from where it is to its place on the ground.
    void Set(const LootData& loot, const Hop& hop);
    // Once it has landed it flies to the player, wherever he is.
    void Collect() { isCollect = true; }
    // Whoever wants it has to hurry.
    void Spoil(float seconds) { Run(Spoiling(seconds)); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Pickups;
    Routine FlyTo(Ref<Hero> who);
    Routine FlyBy(Point via, Ref<Hero> who);
    Routine Spoiling(float seconds);

    LootData loot;
    Ref<Hero> taker;  // to whom it flies
    Tween jump;
    bool landed = false, taken = false, isCollect = false;
};

// Watches over all that lies on the ground of one battle.
class Pickups : public Component {
public:
    // The one of this battle; nothing outside of battles.
    static Pickups* S();

    const std::vector<Pickup*>& Lying() const { return lying; }
    // All orbs fly to that hero.
    void Magnet(Hero& hero);
    // What is on its way to him counts at once, for this map is about to end. Only if his run `goesOn` does it also
    // heal and strengthen him.
    void Deliver(Player& player, bool goesOn = false);
    // One of those around a place does, by way of that place.
    void DrawOne(Hero& hero, Point via, float radius);

protected:
    void OnWake() override;
    void Update() override;

private:
    friend class Pickup;
    void Offer(Hero& hero);

    std::vector<Pickup*> lying;
};
