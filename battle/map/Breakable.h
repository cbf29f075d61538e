#pragma once
#include "battle/fight/Hit.h"
#include "content/Loot.h"
#include "engine/physics/Physics.h"

// A box or a crate, and something may be in it. It bursts when a hero walks into it, and a box also when it is struck.
class Breakable : public Component, public IHit, public IBreak {
public:
    bool Follows = false;  // appears again near the player when he has gone on
    const Template* burst = nullptr;
    FIELDS(Follows, burst)
    ACTIONS(OnTouch)

    // What there is to be found, each with its weight; only what is of use in this battle. Without any, coins.
    struct Content {
        uint64_t Coin = 0;
        float Hp = 0;
        uint64_t Diamond = 0;
        std::vector<float> Weights;  // of coins, health, diamonds and a magnet
        // One find, by chance.
        LootData DrawLoot() const;
    };
    LootData HiddenLoot;

    void Hit(DamageData) override { Break(); }
    void OnBreak(DamageData) override { Break(); }

protected:
    void OnEnable() override;
    virtual void Break();
    // A box leaves what is in it only now and then.
    virtual void DropContent(Point position);
    // From now on it stays where it is.
    void StopFollowing() { following.Kill(); }

private:
    void OnTouch(Collider& other);
    Routine FollowPlayer();

    RoutineHandle following;
};
