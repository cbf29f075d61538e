#pragma once
#include "content/arena/Tournament.h"
#include "engine/screen/Image.h"

// One star of a rank, on or off.
class UITournament_StarItem : public Component {
public:
    Object *starOn = nullptr, *starOff = nullptr;
    FIELDS(starOn, starOff)

    void SetToggle(bool won);
};

// The badge and stars of a rank.
class UIRankViewItem : public Component {
public:
    std::string atlas = "Tournament_IconRankSmall";  // folder of the badges
    Image* rankImage = nullptr;
    std::vector<UITournament_StarItem*> starImages;
    FIELDS(atlas, rankImage, starImages)

    void SetInfo(RankStarPair standing);
};

// Turns the first `wonCount` stars on and the others off.
void ShowWonStars(const std::vector<UITournament_StarItem*>& stars, int wonCount);
// Returns a text such as "Silver 2". If there is no star, the text ends with a space.
std::string GetRankName(RankStarPair standing);
