#include "modes/shared/freeforall/PlaceMedal.h"

COMPONENT(PlaceMedal)

void PlaceMedal::SetRank(int rank) {
    if (top == rank) return;
    top = rank;
    std::string number = std::to_string(rank + 1);
    bool hasMedal = rank >= 0 && rank < MedalCount;
    iconRank->Owner().SetActive(hasMedal);
    if (hasMedal) iconRank->SetPicture("IconRank/" + number);
    if (!txtRank) return;
    txtRank->Owner().SetActive(rank >= MedalCount);
    txtRank->SetText(number);
}
