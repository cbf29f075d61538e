#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// A place in a ranking: a medal for the first three, and for the others their number or nothing.
class PlaceMedal : public Component {
public:
    Image* iconRank = nullptr;
    Text* txtRank = nullptr;  // may be absent
    FIELDS(iconRank, txtRank)

    static constexpr int MedalCount = 3;  // so many places have a medal

    // From 0; nothing is seen for -1.
    void SetTop(int rank);

private:
    std::optional<int> top;
};
