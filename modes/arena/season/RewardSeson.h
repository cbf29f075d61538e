#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// A row of what places on the leaderboard bring at the season's end.
class RewardSeson : public Component {
public:
    Image* medalIcon = nullptr;
    Text* txtTop = nullptr;
    Object* rewardSesonContent = nullptr;
    FIELDS(medalIcon, txtTop, rewardSesonContent)

    // Places up to 3 show their medal, all others the label, and one below 0 is not known.
    void Set(int rank, const std::string& label);
};
