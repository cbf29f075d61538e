#pragma once
#include "content/arena/Tournament.h"
#include "engine/screen/Image.h"

// One star of a rank, which is shown as won or as not won.
class UITournament_StarItem : public Component {
public:
    Object *starOn = nullptr, *starOff = nullptr;
    FIELDS(starOn, starOff)

    void SetToggle(bool isWon);
};

// The badge and stars of a rank.
class UIRankViewItem : public Component {
public:
    std::string atlas = "Tournament_IconRankSmall";  // folder of the badge pictures
    Image* rankImage = nullptr;
    std::vector<UITournament_StarItem*> starImages;
    FIELDS(atlas, rankImage, starImages)

    void SetInfo(RankStarPair rank);
};

// Shows the first `wonCount` stars as won and all others as not won.
void ShowWonStars(const std::vector<UITournament_StarItem*>& stars, int wonCount);
// Returns a text such as "Silver 2". If the rank has no stars yet, the text ends with a space.
std::string GetRankName(RankStarPair rank);
