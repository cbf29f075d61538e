#pragma once
#include "content/Loot.h"
#include "save/Record.h"

// The levels of the player's artifacts, and how often he has rolled for them.
class ArtifactSave : public BaseDataSave {
public:
    int CountRoll = 0;
    int CountCost = 0;  // the position in the lists of prices
    std::map<int, int> LevelArtifactDic;
    FIELDS(CountRoll, CountCost, LevelArtifactDic)

    // The level of an artifact; 0 until it is first rolled.
    int GetLevel(int id) const;
    bool CheckUpLevel(int id) const;
    // One level more, up to the artifact's highest.
    void LevelUp(int id);
    // What the next roll costs: more each time, up to a last price.
    CurrencyData GetCoinPrice() const;
    CurrencyData GetRunePrice() const;
    bool CanUpgradeAny() const;
    // Something can still rise, and he can pay for it.
    bool CanRoll() const;
    // So many rolls until one that surely raises an epic artifact.
    int GetRollsUntilEpic() const;
    // Raises an artifact by one level. Says which; -1 if none can rise, and then nothing is to be paid.
    int Roll();
    void Fix() override;

private:
    int ChooseArtifact() const;
};

namespace Save {
extern ArtifactSave Artifact;
}
