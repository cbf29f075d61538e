#include "modes/tournament/views/UIRankViewItem.h"

#include "engine/device/Language.h"

COMPONENT(UITournament_StarItem);
COMPONENT(UIRankViewItem);

void UITournament_StarItem::SetToggle(bool isWon) {
    starOn->SetActive(isWon);
    starOff->SetActive(!isWon);
}

void UIRankViewItem::SetInfo(RankStarPair rank) {
    rankImage->SetPicture(Format("{0}/{1}", atlas, rank.Rank));
    ShowWonStars(starImages, rank.Star);
}

void ShowWonStars(const std::vector<UITournament_StarItem*>& stars, int wonCount) {
    for (int i = 0; i < int(stars.size()); i++) stars[i]->SetToggle(i < wonCount);
}

std::string GetRankName(RankStarPair rank) {
    const std::string starNumber = rank.Star > 0 ? std::to_string(rank.Star) : "";
    return Tr(Format("Tournament/RankName{0}", rank.Rank)) + " " + starNumber;
}
