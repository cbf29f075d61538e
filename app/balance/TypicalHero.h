#pragma once
#include "app/balance/Purse.h"
#include "content/Stats.h"
#include "content/progression/Artifact.h"
#include "content/progression/Pet.h"

struct ZoneCrowd;

// The first hero of somebody who never pays. Whom the calendar brings later comes untrained, and takes his place only
// if the player says so. He wears what he finds, opens royal chests for his diamonds, and raises whatever gives most
// for its price.
class TypicalHero {
public:
    int Level = 0;
    int Stars = 0;
    int GearLevel = 0;  // of each piece
    int Rolls = 0;      // for artifacts
    int PetLevel = 0;

    // As he comes to a zone for the first time.
    static TypicalHero CreateForZone(int zone);
    // As he is so many days after he has won the last zone, where he goes on playing.
    static TypicalHero CreateAfterLastZone(double days);
    // Somebody new who keeps to the gear of his first days, as most do: once raised, it is stronger than any that comes
    // later without levels.
    static TypicalHero CreateWithFirstGear();
    // Wins a zone, for which he plays it as often as is usual there, and spends what that brings.
    void WinZone(int zone);
    // Plays a zone so many times, and spends what that and the time bring: of runs that are lost only a share.
    void PlayZone(int zone, double runCount, double rewardFraction = 1);

    // That he has played so far.
    double GetDays() const;
    double GetHp() const;
    double GetDamage() const;
    // The power by which the tournament places him.
    double GetTournamentPower() const;
    // The share of a blow that his artifacts let through.
    double GetDamageTakenFactor() const;
    int GetWornPieceCount() const;
    // Of all six pieces on average: 1.5 is between Uncommon and Rare.
    double GetAverageRarity() const;
    // What his rolls have brought that one to, on average.
    double GetArtifactLevel(const ArtifactEntity& artifact) const;
    // The one that the calendar gives, once its day has come.
    const PetEntity* FindPet() const;
    // The power that the menu shows.
    double GetPower() const;
    // How strong a zone's enemies are against him.
    double GetDifficulty(const ZoneCrowd& crowd) const;
    // What he has not spent, and the coins and runes that he has.
    const Purse& GetRemaining() const { return purse; }
    const Purse& GetSpent() const { return spent; }
    // What it costs to raise everything from here to its highest level.
    Purse GetRemainingUpgradeCosts() const;

private:
    // What a day gives has come once it is over: who is new has it all before him.
    double GetCompletedDays() const;
    // One step up, and what it costs.
    struct Upgrade {
        int TypicalHero::*Level;
        double Coins = 0, Fragments = 0, Copies = 0, Runes = 0, PetFragments = 0;
    };
    TypicalHero();
    std::vector<Upgrade> GetUpgrades() const;
    bool BuyBestUpgrade();
    void BuyUpgrade(const Upgrade& upgrade);
    // The shares that artifacts and the pet add to a stat.
    double GetArtifactBonus(ArtifactBuffType buff) const;
    double GetPetBonus(Stat stat) const;
    // What his level makes of a stat.
    double GetBaseHp() const;
    double GetBaseDamage() const;
    // What his gear has of an amount.
    double GetEquipmentBonus(Stat stat) const;
    // Of six pieces on average, after fusing what was found.
    double GetAverageFoundRarity() const;
    // A stat with his gear, and with all shares on top.
    double GetTotal(double baseValue, Stat stat, double bonusFactor) const;

    Purse purse, spent;
    bool keepsFirstGear = false;
    ActionCounts claimedActions;
    double runs = 0;  // so far
};
