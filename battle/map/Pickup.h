#pragma once
#include "battle/fight/DropMotion.h"
#include "battle/fighters/Hero.h"
#include "content/Loot.h"
#include "engine/world/Tween.h"

class Player;

// Loot on the ground. It jumps a little when it is dropped, and flies to a hero who comes close.
class Pickup : public Component {
public:
    float Range = .8f;         // distance at which heroes collect the pickup
    bool Exp = false;          // see IsExpOrb()
    std::string CollectSound;  // empty = silent
    bool CaughtInAir = false;  // whether heroes can collect it before it has landed
    FIELDS(Range, Exp, StoredAs("Sound") = CollectSound, CaughtInAir)

    // Sets the loot and starts the jump to the final position.
    void StartDrop(const LootData& loot, const DropMotion& motion);
    // Makes the pickup fly to the player after landing, from any distance.
    void EnableAutoCollect() { SetAutoCollect(true); }
    // Removes the pickup after `delay` seconds unless a hero has collected it.
    void DisappearAfter(float delay) { Run(ShrinkAndDisappear(delay)); }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Pickups;
    void JumpToGround(const DropMotion& motion);
    bool CanBeCollectedBy(const Hero& hero) const;
    // Whether the hero is close enough to collect this pickup. `expOrbRangeFactor` extends the range of experience
    // orbs.
    bool IsWithinRange(Point heroPosition, float expOrbRangeFactor) const;
    // Whether the pickup is an experience orb. Abilities extend the range of orbs, and magnets attract them.
    bool IsExpOrb() const { return Exp; }
    // Whether the pickup flies to the player after landing, from any distance.
    bool IsCollectedAutomatically() const { return isCollect; }
    void SetAutoCollect(bool isEnabled) { isCollect = isEnabled; }
    // Whether the pickup flies to the player or will do so after landing.
    bool WillReach(const Player& player) const;
    Routine FlyToHero(Ref<Hero> hero);
    Tween MoveAwayFrom(Point heroPosition);
    Routine ChaseHero(Ref<Hero> hero);
    bool HasReached(const Hero& hero) const;
    void GiveLootTo(Hero& hero);
    Routine FlyToHeroViaWaypoint(Point waypoint, Ref<Hero> hero);
    Routine ShrinkAndDisappear(float delay);

    enum class State { Jumping, Lying, Flying, Disappearing };  // Jumping: from the drop until the landing
    // `newCollector` is the hero to whom the pickup flies. There is none in the other states.
    void ChangeState(State newState, Hero* newCollector = nullptr);

    LootData loot;
    State state = State::Jumping;
    Ref<Hero> collector;  // see ChangeState()
    Tween jump;
    bool isCollect = false;  // see IsCollectedAutomatically()
};

// Manages all pickups of a battle.
class Pickups : public Component {
public:
    // Returns nullptr outside of battles.
    static Pickups* GetCurrent();

    const std::vector<Pickup*>& GetAll() const { return pickups; }
    // Makes all experience orbs fly to the hero.
    void AttractAllExpOrbs(Hero& hero);
    // Immediately collects all pickups that are flying to the player, because the game is about to load the next map.
    void CollectPickupsBeforeMapChange(Player& player);
    // Immediately collects all pickups that are flying to the player, because the battle has ended. Healing, experience
    // and other effects no longer apply to the hero.
    void CollectFlyingPickups(Player& player);
    // Makes one experience orb within `searchRadius` of `waypoint` fly to that point and then to the hero.
    void AttractExpOrbViaWaypoint(Hero& hero, Point waypoint, float searchRadius);

protected:
    void OnWake() override;
    void Update() override;

private:
    friend class Pickup;
    void CollectInRange(Hero& hero);
    // Adds loot to the player's possessions, without healing, experience and other effects on the hero.
    static void GrantLootWithoutHeroEffects(Player& player, const LootData& loot);

    std::vector<Pickup*> pickups;
};
