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

void WheelOfFortuneItem::SetUp(const WheelOfFortuneEntity& prize, float newSectorAngle) {
    const bool isUsedUp = !Save::WheelOfFortuneSave.CanWinPrize(prize.Id);
    sectorAngle = newSectorAngle;
    Owner().Rotation = sectorAngle * float(prize.Id);
    itemImage->SetPicture(GetSectorPicture(prize));
    itemImage->Grey = isUsedUp;
    ShowRemainingCount(prize);
    ShowReward(prize.Reward, isUsedUp);
}

// Shows how many times the prize can still be won.
void WheelOfFortuneItem::ShowRemainingCount(const WheelOfFortuneEntity& prize) {
    const auto& savedPrizes = Save::WheelOfFortuneSave.Dictionary;
    const int remainingCount = savedPrizes.at(prize.Id).Limit;
    const int maxCount = prize.Limit;
    const bool isLimited = maxCount > 0;
    txtLeft->Owner().SetActive(isLimited);
    txtLeft->SetTerm("{0}/{1}", {remainingCount, maxCount});
}

void WheelOfFortuneItem::ShowReward(const LootData& reward, bool isOutOfStock) {
    UIRewardItem::ReplaceIcons({Utils::ReplaceDuplicateWithResource(reward)}, *content);
    for (auto* icon : content->FindComponentsInChildren<UIRewardItem>())
        if (isOutOfStock) icon->Gray();
}

void WheelOfFortuneItem::LateUpdate() {
    float angleToPointer = std::remainder(Owner().WorldRotation(), 360.f);
    light->SetActive(std::abs(angleToPointer) < sectorAngle / 2);
}
