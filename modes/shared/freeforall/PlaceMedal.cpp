#include "modes/shared/freeforall/PlaceMedal.h"

COMPONENT(PlaceMedal);

void PlaceMedal::SetRank(int rank) {
    if (shownRank == rank) return;
    shownRank = rank;
    const std::string rankNumber = std::to_string(rank + 1);
    const bool hasMedal = rank != NoRank && rank < MedalCount;
    iconRank->Owner().SetActive(hasMedal);
    if (hasMedal) iconRank->SetPicture("IconRank/" + rankNumber);
    if (!txtRank) return;
    txtRank->Owner().SetActive(rank >= MedalCount);
    txtRank->SetText(rankNumber);
}
