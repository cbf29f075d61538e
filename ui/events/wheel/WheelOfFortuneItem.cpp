#include "ui/events/wheel/WheelOfFortuneItem.h"

#include <cmath>

#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "save/events/Wheel.h"

COMPONENT(WheelOfFortuneItem)

namespace {
const char* SectorOf(const WheelOfFortuneEntity& prize) {
    if (prize.IsRare) return "Wheel/Rare";
    return prize.Id % 2 == 1 ? "Wheel/Odd" : "Wheel/Even";
}
}  // namespace

void WheelOfFortuneItem::SetUp(const WheelOfFortuneEntity& prize, float sectorAngle) {
    const WheelOfFortuneSave& save = Save::WheelOfFortuneSave;
    bool isSpent = !save.CanWin(prize.Id);
    width = sectorAngle;
    Owner().Rotation = sectorAngle * float(prize.Id);
    itemImage->SetPicture(SectorOf(prize));
    itemImage->Grey = isSpent;
    txtLeft->Owner().SetActive(prize.Limit > 0);
    txtLeft->SetTerm("{0}/{1}", {save.Dictionary.at(prize.Id).Limit, prize.Limit});
    UIRewardItem::ShowAll({Utils::ReplaceIfOwned(prize.Reward)}, *content);
    if (!isSpent) return;
    for (auto* icon : content->FindAllInChildren<UIRewardItem>()) icon->Gray();
}

void WheelOfFortuneItem::LateUpdate() {
    float offPointer = std::remainder(Owner().WorldRotation(), 360.f);
    light->SetActive(std::abs(offPointer) < width / 2);
}
