#pragma once
#include "app/balance/Purse.h"
#include "content/Stats.h"
#include "content/progression/Artifact.h"
#include "content/progression/Pet.h"

struct ZoneCrowd;

// The first hero of somebody who never pays. Whom the calendar brings later comes untrained, and takes his place only
// if the player says so. He wears what he finds, opens royal chests for his diamonds, and raises whatever gives most
// for its price.
class UsualHero {
public:
    int Level = 0;
    int Stars = 0;
    int GearLevel = 0;  // of each piece
    int Rolls = 0;      // for artifacts
    int PetLevel = 0;

    // As he comes to a zone for the first time.
    static UsualHero At(int zone);
    // As he is so many days after he has won the last zone, where he goes on playing.
    static UsualHero After(double days);
    // Somebody new who keeps to the gear of his first days, as most do: once raised, it is stronger than any that comes
    // later without levels.
    static UsualHero WithFirstGear();
    // Wins a zone, for which he plays it as often as is usual there, and spends what that brings.
    void Master(int zone);
    // Plays a zone so many times, and spends what that and the time bring: of runs that are lost only a share.
    void Play(int zone, double times, double share = 1);

    // That he has played so far.
    double Days() const;
    double Hp() const;
    double Dmg() const;
    // The power by which the tournament places him.
    double Counted() const;
    // The share of a blow that his artifacts let through.
    double Taken() const;
    int PiecesWorn() const;
    // Of all six pieces on average: 1.5 is between Uncommon and Rare.
    double Rarity() const;
    // What his rolls have brought that one to, on average.
    double LevelOf(const ArtifactEntity& artifact) const;
    // The one that the calendar gives, once its day has come.
    const PetEntity* Pet() const;
    // The power that the menu shows.
    double Power() const;
    // How strong a zone's enemies are against him.
    double StrainOf(const ZoneCrowd& crowd) const;
    // What he has not spent, and the coins and runes that he has.
    const Purse& Left() const { return purse; }
    const Purse& Spent() const { return spent; }
    // What it costs to raise everything from here to its highest level.
    Purse ForSale() const;

private:
    // What a day gives has come once it is over: who is new has it all before him.
    double DaysOver() const;
    // One step up, and what it costs.
    struct Upgrade {
        int UsualHero::*What;
        double Coins = 0, Fragments = 0, Copies = 0, Runes = 0, PetFragments = 0;
    };
    UsualHero();
    std::vector<Upgrade> Upgrades() const;
    bool BuyBest();
    void Buy(const Upgrade& upgrade);
    // The shares that artifacts and the pet add to a stat.
    double OfArtifact(ArtifactBuffType buff) const;
    double OfPet(Stat stat) const;
    // What his level makes of a stat.
    double OwnHp() const;
    double OwnDmg() const;
    // What his gear has of an amount.
    double OfGear(Stat amount) const;
    // Of six pieces on average, after fusing what was found.
    double RarityFound() const;
    // A stat with his gear, and with all shares on top.
    double Total(double own, Stat amount, double shares) const;

    Purse purse, spent;
    bool keepsFirstGear = false;
    Deeds claimed;
    double runs = 0;  // so far
};
