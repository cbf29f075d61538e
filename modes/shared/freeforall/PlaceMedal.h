#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// Shows a rank: a medal for the first three, a number or nothing for all others.
class PlaceMedal : public Component {
public:
    Image* iconRank = nullptr;
    Text* txtRank = nullptr;  // optional
    FIELDS(iconRank, txtRank)

    static constexpr int MedalCount = 3;  // number of ranks with a medal

    // Sets the rank, counted from 0; -1 = hidden.
    void SetTop(int rank);

private:
    std::optional<int> top;
};
