#pragma once
#include "battle/fight/Hit.h"
#include "content/Loot.h"
#include "engine/physics/Physics.h"

// A box or crate that can contain loot. It breaks when a hero touches it or an attack hits it.
class Breakable : public Component, public IHit, public IBreak {
public:
    bool Follows = false;  // whether the box moves to the player when the player is too far away
    const Template* burst = nullptr;
    FIELDS(Follows, burst)
    ACTIONS(OnTouch)

    // The possible loot of a box.
    struct Content {
        uint64_t Coin = 0;
        float Hp = 0;  // restored share of the maximum health
        uint64_t Diamond = 0;
        std::vector<float> Weights;  // probability weights of coins, health, diamonds and a magnet
        // Returns random loot according to the weights.
        LootData PickRandomLoot() const;
    };
    LootData HiddenLoot;

    void Hit(DamageData) override { Break(); }
    void OnBreak(DamageData) override { Break(); }

protected:
    void OnEnable() override;
    virtual void Break();
    // Drops the loot. The default implementation does this only with a certain probability.
    virtual void DropContent(Point position);
    // Keeps the box at its current position.
    void StopFollowingPlayer() { following.Kill(); }

private:
    void OnTouch(Collider& other);
    Routine FollowPlayer();
    void TeleportNearPlayerIfFar(Point playerPosition);

    RoutineHandle following;
};
