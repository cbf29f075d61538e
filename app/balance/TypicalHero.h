#pragma once
#include "app/balance/PlayerResources.h"
#include "content/Stats.h"
#include "content/progression/Artifact.h"
#include "content/progression/Pet.h"

struct ZoneEnemyStats;

// Simulates how the first hero gets stronger if the player never pays. The hero wears the equipment found so far,
// spends all diamonds on royal chests, and always buys the upgrade with the best value.
class TypicalHero {
public:
    static constexpr double SlotCount = 6;  // for equipment

    int Level = 0;
    int Stars = 0;
    int GearLevel = 0;      // level of each equipped piece
    int ArtifactRolls = 0;  // number of artifact rolls
    int PetLevel = 0;

    // Returns the hero of a player who enters this zone for the first time.
    static TypicalHero CreateForZone(int zone);
    // Returns the hero `daysSinceLastZone` days after the player has won the last zone. The player repeats this zone
    // every day.
    static TypicalHero CreateAfterCampaign(double daysSinceLastZone);
    // Returns a new hero who upgrades the equipment of the first days instead of replacing it.
    static TypicalHero CreateWithStarterGear();
    // Plays the zone until the hero wins, and spends the income on upgrades.
    void SimulateZoneUntilWon(int zone);
    // Plays the zone `expectedRunCount` times and spends the income on upgrades. `rewardFraction` is the fraction of
    // the rewards that each run earns, such as 0.25 for a lost run.
    void SimulateZoneRuns(int zone, double expectedRunCount, double rewardFraction = 1);

    // Returns the number of days played so far.
    double GetDaysPlayed() const;
    double GetHp() const;
    double GetDamage() const;
    // Returns the power that determines the rank in the tournament.
    double GetTournamentRankingPower() const;
    // Returns the factor for the damage that the hero takes. Artifacts reduce this factor.
    double GetDamageTakenFactor() const;
    int GetEquippedPieceCount() const;
    // Returns the average rarity of the six equipped pieces. For example, 1.5 is between Uncommon and Rare.
    double GetAverageEquipmentRarity() const;
    // Returns the average level of the artifact after `ArtifactRolls` random rolls.
    double GetExpectedArtifactLevel(const ArtifactEntity& artifact) const;
    // Returns the pet from the login calendar, or nullptr if the player has not received it yet.
    const PetEntity* FindPet() const;
    // Returns the power that the menu shows.
    double GetPower() const;
    // Returns how difficult the zone is for the hero. For example, the difficulty is 1 if an average enemy dies after
    // 1.45 hits, and the hero after 40.
    double GetDifficulty(const ZoneEnemyStats& enemies) const;
    // Returns the coins, materials and equipment that the hero has not spent yet.
    const PlayerResources& GetUnspentResources() const { return unspent; }
    const PlayerResources& GetSpentResources() const { return spent; }
    // Returns the total cost of raising everything from its current level to the maximum.
    PlayerResources GetRemainingUpgradeCosts() const;

private:
    // Returns the number of days played so far, without the current day.
    double GetDaysPlayedBeforeToday() const;
    // One upgrade and its cost.
    struct Upgrade {
        int TypicalHero::*UpgradedMember;  // the level or count that the upgrade increases by one
        double Coins = 0, EquipmentFragments = 0, HeroCopies = 0, Runes = 0, PetFragments = 0;
    };
    TypicalHero();
    void CollectRunRewards(int zone, double expectedRunCount, double rewardFraction);
    void SpendDiamondsOnChests();
    // Returns the next upgrade of each kind, even if the player cannot afford it.
    std::vector<Upgrade> GetNextUpgrades() const;
    // Return the next upgrade of a kind, or nullopt if everything has its maximum level.
    std::optional<Upgrade> FindHeroUpgrade() const;  // a level, or the star that the next level requires
    std::optional<Upgrade> FindGearUpgrade() const;  // one level for all six pieces of equipment
    std::optional<Upgrade> FindArtifactUpgrade() const;
    std::optional<Upgrade> FindPetUpgrade() const;
    Upgrade GetNextStarUpgrade() const;
    bool HasMaterialsFor(const Upgrade& upgrade) const;
    double GetStrengthPerCoin(const Upgrade& upgrade) const;
    // Buys the upgrade that adds the most strength per coin. Returns false if there is no such upgrade, or if the hero
    // has too few coins for it.
    bool BuyBestUpgrade();
    // Raises a level and deducts the price. The unspent resources can become negative.
    void BuyUpgrade(const Upgrade& upgrade);
    void DeductPrice(const Upgrade& upgrade);
    void RecordAchievementProgress(const Upgrade& upgrade);
    // Returns the bonus of the artifact with this effect, as a share of the base value.
    double GetArtifactBonus(ArtifactBuffType buff) const;
    double GetPetBonus(Stat stat) const;
    // Return the health and damage at the hero's level, without equipment and bonuses.
    double GetBaseHp() const;
    double GetBaseDamage() const;
    // Returns the amount that the equipment adds to the stat.
    double GetEquipmentBonus(Stat stat) const;
    // Returns the average rarity of the equipped pieces if the player fuses equipment whenever possible.
    double GetAverageRarityAfterFusing() const;
    // Returns the stat with equipment and all bonuses.
    double GetStatWithBonuses(double baseValue, Stat stat, double bonusFactor) const;

    PlayerResources unspent, spent;
    bool keepsFirstGear = false;
    ActionCounts claimedActions;
    double totalRunCount = 0;
};
