#pragma once
#include "save/Record.h"

// The levels of the player's artifacts, and how often he has rolled for them.
class ArtifactSave : public BaseDataSave {
public:
    int CountRoll = 0;
    int CountCost = 0;  // the position in the lists of prices
    std::map<int, int> LevelArtifactDic;
    FIELDS(CountRoll, CountCost, LevelArtifactDic)

    // The level of an artifact; 0 until it is first rolled.
    int LevelOf(int id) const;
    bool CheckUpLevel(int id) const;
    // One level more, up to the artifact's highest.
    void LevelUp(int id);
    void Fix() override;
};

namespace Save {
extern ArtifactSave Artifact;
}
