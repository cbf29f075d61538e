#pragma once
#include "battle/fight/DropMotion.h"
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
    void Set(const LootData& loot, const DropMotion& motion);
    // Once it has landed it flies to the player, wherever he is.
    void CollectAutomatically() { isCollect = true; }
    // Whoever wants it has to hurry.
    void DisappearAfter(float delay) { Run(ShrinkAndDisappear(delay)); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Pickups;
    Routine FlyToHero(Ref<Hero> hero);
    Routine FlyToHeroVia(Point via, Ref<Hero> hero);
    Routine ShrinkAndDisappear(float delay);

    LootData loot;
    Ref<Hero> collector;  // to whom it flies
    Tween jump;
    bool landed = false, taken = false, isCollect = false;
};

// Watches over all that lies on the ground of one battle.
class Pickups : public Component {
public:
    // The one of this battle; nothing outside of battles.
    static Pickups* S();

    const std::vector<Pickup*>& GetAll() const { return pickups; }
    // All orbs fly to that hero.
    void AttractOrbs(Hero& hero);
    // What is on its way to him counts at once, for this map is about to end. Only if his run `goesOn` does it also
    // heal and strengthen him.
    void CollectFlying(Player& player, bool runContinues = false);
    // One of those around a place does, by way of that place.
    void AttractOneVia(Hero& hero, Point via, float radius);

protected:
    void OnWake() override;
    void Update() override;

private:
    friend class Pickup;
    void CollectInRange(Hero& hero);

    std::vector<Pickup*> pickups;
};
