#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// A row with the season reward for a range of ranks on the leaderboard.
class RewardSeson : public Component {
public:
    Image* medalIcon = nullptr;
    Text* txtTop = nullptr;
    Object* rewardSesonContent = nullptr;
    FIELDS(medalIcon, txtTop, rewardSesonContent)

    // Shows the reward for a rank. The first three ranks show a medal, and all others show `rankLabel`. A negative rank
    // means that the rank is unknown.
    void Set(int rank, const std::string& rankLabel);
};
