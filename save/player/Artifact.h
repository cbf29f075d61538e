#pragma once
#include "content/Loot.h"
#include "save/Record.h"

// The levels of the player's artifacts, and the number of rolls.
class ArtifactSave : public BaseDataSave {
public:
    int CountRoll = 0;                    // code uses RollsSinceGuarantee()
    int CountCost = 0;                    // code uses PriceIndex()
    std::map<int, int> LevelArtifactDic;  // levels by artifact
    FIELDS(CountRoll, CountCost, LevelArtifactDic)

    std::map<int, int>& Levels() { return LevelArtifactDic; }
    const std::map<int, int>& Levels() const { return LevelArtifactDic; }

    // Number of rolls since the last roll with a guaranteed epic artifact.
    int RollsSinceGuarantee() const { return CountRoll; }
    // Index of the next roll's price in the price lists.
    int PriceIndex() const { return CountCost; }

    // Returns the level of an artifact, or 0 if the player does not have it yet.
    int GetLevel(int artifactId) const;
    // Whether the artifact is below its maximum level and useful in this version of the game.
    bool CanUpgrade(int artifactId) const;
    bool CheckUpLevel(int artifactId) const { return CanUpgrade(artifactId); }
    // Raises the level of an artifact by one, up to its maximum.
    void LevelUp(int artifactId);
    // Return the price of the next roll, which increases with each roll up to a maximum.
    CurrencyData GetRollPriceInCoins() const;
    CurrencyData GetRollPriceInRunes() const;
    bool CanUpgradeAnyArtifact() const;
    // Whether an artifact can be upgraded and the player can pay for the roll.
    bool CanRollArtifact() const;
    // Returns the number of rolls until an epic artifact is guaranteed. 1 = the next roll.
    int GetRollsUntilGuaranteedEpic() const;
    // Raises the level of a random artifact and returns its ID. Returns nullopt if all artifacts have their maximum
    // level. The caller deducts the price.
    std::optional<int> RollArtifact();
    void BringUpToDate() override;

private:
    void SetRollsSinceGuarantee(int count) { CountRoll = count; }
    void SetPriceIndex(int index) { CountCost = index; }
    // Draws an artifact that can be upgraded. Returns nullopt if all artifacts have their maximum level.
    std::optional<int> DrawArtifact(bool isEpicGuaranteed) const;
    // Returns the artifacts that can be upgraded, optionally only those of one rarity.
    std::vector<int> GetUpgradableArtifacts(std::optional<RarityEquipment> rarity = {}) const;
};

namespace Save {
extern ArtifactSave Artifact;
}
