#include "ui/events/wheel/WheelOfFortuneItem.h"

#include <cmath>

#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "save/events/Wheel.h"

COMPONENT(WheelOfFortuneItem);

namespace {
const char* GetSectorPicture(const WheelOfFortuneEntity& prize) {
    if (prize.IsRare) return "Wheel/Rare";
    return prize.Id % 2 == 1 ? "Wheel/Odd" : "Wheel/Even";
}
}  // namespace

void WheelOfFortuneItem::SetUp(const WheelOfFortuneEntity& prize, float sectorAngle) {
    const WheelOfFortuneSave& save = Save::WheelOfFortuneSave;
    const bool isUsedUp = !save.CanWinPrize(prize.Id);
    width = sectorAngle;
    Owner().Rotation = sectorAngle * float(prize.Id);
    itemImage->SetPicture(GetSectorPicture(prize));
    itemImage->Grey = isUsedUp;
    const int remainingCount = save.Dictionary.at(prize.Id).Limit;
    const bool hasLimit = prize.Limit > 0;
    txtLeft->Owner().SetActive(hasLimit);
    txtLeft->SetTerm("{0}/{1}", {remainingCount, prize.Limit});
    ShowReward(prize.Reward, isUsedUp);
}

void WheelOfFortuneItem::ShowReward(const LootData& reward, bool isUsedUp) {
    UIRewardItem::ReplaceIcons({Utils::ConvertDuplicateReward(reward)}, *content);
    for (auto* icon : content->FindComponentsInChildren<UIRewardItem>())
        if (isUsedUp) icon->Gray();
}

void WheelOfFortuneItem::LateUpdate() {
    float angleToPointer = std::remainder(Owner().WorldRotation(), 360.f);
    light->SetActive(std::abs(angleToPointer) < width / 2);
}
