#pragma once
#include "content/Stats.h"
#include "content/balance/Purse.h"

// The first hero of somebody who never pays. He wears what he finds, opens royal chests for his diamonds, and raises
// whatever gives most for its price.
class UsualHero {
public:
    int Level = 0;
    int Stars = 0;
    int GearLevel = 0;  // of each piece
    double Runs = 0;    // so far

    // As he comes to a zone for the first time.
    static UsualHero At(int zone);
    // Plays a zone as often as is usual there, and spends what that brings.
    void Master(int zone);

    double Hp() const;
    double Dmg() const;
    int PiecesWorn() const;
    // Of all six pieces on average, after fusing what was found: 1.5 is between Uncommon and Rare.
    double Rarity() const;
    // What he has not spent.
    const Purse& Left() const { return purse; }

private:
    // One step up, and what it costs.
    struct Upgrade {
        int UsualHero::*What;
        double Coins = 0, Fragments = 0, Copies = 0;
    };
    UsualHero();
    std::vector<Upgrade> Upgrades() const;
    bool BuyBest();
    double Total(double own, Stat amount, double ofStars) const;

    Purse purse;
};
