#include "modes/shared/freeforall/PlaceMedal.h"

COMPONENT(PlaceMedal)

void PlaceMedal::SetTop(int place) {
    if (std::exchange(top, place) == place) return;
    std::string number = std::to_string(place + 1);
    bool hasMedal = place >= 0 && place < Podium;
    iconRank->Owner().SetActive(hasMedal);
    if (hasMedal) iconRank->SetPicture("IconRank/" + number);
    if (!txtRank) return;
    txtRank->Owner().SetActive(place >= Podium);
    txtRank->SetText(number);
}
