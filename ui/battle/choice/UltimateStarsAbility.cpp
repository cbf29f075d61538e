#include "ui/battle/choice/UltimateStarsAbility.h"

#include "ui/battle/choice/StarIconImage.h"

COMPONENT(UltimateStarsAbility)

void UltimateStarsAbility::Set(int level, int maxLevel, bool blinksNextStar, bool isUltimate) {
    starsSupremeObject->SetActive(isUltimate);
    auto stars = Owner().FindComponentsInChildren<StarIconImage>();
    bool isShown = !isUltimate && maxLevel <= int(stars.size());
    for (int i = 0; i < int(stars.size()); i++) {
        stars[size_t(i)]->Owner().SetActive(isShown && i < maxLevel);
        if (i == level && blinksNextStar) stars[size_t(i)]->SetImageHint();
        else stars[size_t(i)]->SetImage(i < level);
    }
}
