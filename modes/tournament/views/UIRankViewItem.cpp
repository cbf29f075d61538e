#include "modes/tournament/views/UIRankViewItem.h"

#include "engine/device/Language.h"

COMPONENT(UITournament_StarItem)
COMPONENT(UIRankViewItem)

void UITournament_StarItem::SetToggle(bool isWon) {
    starOn->SetActive(isWon);
    starOff->SetActive(!isWon);
}

void UIRankViewItem::SetInfo(RankStarPair standing) {
    rankImage->SetPicture(Format("{0}/{1}", atlas, standing.Rank));
    ShowWonStars(starImages, standing.Star);
}

void ShowWonStars(const std::vector<UITournament_StarItem*>& stars, int wonCount) {
    for (int i = 0; i < int(stars.size()); i++) stars[i]->SetToggle(i < wonCount);
}

std::string GetRankName(RankStarPair standing) {
    std::string star = standing.Star > 0 ? std::to_string(standing.Star) : "";
    return Tr(Format("Tournament/RankName{0}", standing.Rank)) + " " + star;
}
