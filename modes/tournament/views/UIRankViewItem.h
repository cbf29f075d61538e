#pragma once
#include "content/arena/Tournament.h"
#include "engine/screen/Image.h"

// One star of a rank, won or not.
class UITournament_StarItem : public Component {
public:
    Object *starOn = nullptr, *starOff = nullptr;
    FIELDS(starOn, starOff)

    void SetToggle(bool won);
};

// A rank's badge with its stars.
class UIRankViewItem : public Component {
public:
    std::string atlas = "Tournament_IconRankSmall";  // its pictures are named by rank
    Image* rankImage = nullptr;
    std::vector<UITournament_StarItem*> starImages;
    FIELDS(atlas, rankImage, starImages)

    void SetInfo(RankStarPair standing);
};

// Lights the first so many.
void ShowWonStars(const std::vector<UITournament_StarItem*>& stars, int wonCount);
// "Silver 2"; without a star, the rank's name and a blank.
std::string GetRankName(RankStarPair standing);
