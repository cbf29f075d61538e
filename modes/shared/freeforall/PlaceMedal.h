#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// Shows a rank. The first three ranks have a medal, and all others a number.
class PlaceMedal : public Component {
public:
    Image* iconRank = nullptr;
    Text* txtRank = nullptr;  // optional; shows ranks without a medal
    FIELDS(iconRank, txtRank)

    static constexpr int MedalCount = 3;  // number of ranks with a medal

    static constexpr int NoRank = -1;
    // Sets the rank, counted from 0. `NoRank` hides it.
    void SetRank(int rank);

private:
    std::optional<int> shownRank;
};
