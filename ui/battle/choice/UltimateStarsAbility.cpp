#include "ui/battle/choice/UltimateStarsAbility.h"

#include "ui/battle/choice/StarIconImage.h"

COMPONENT(UltimateStarsAbility)

void UltimateStarsAbility::Set(int level, int max, bool hint, bool isUltimate) {
    starsSupremeObject->SetActive(isUltimate);
    auto stars = Owner().FindAllInChildren<StarIconImage>();
    bool isShown = !isUltimate && max <= int(stars.size());
    for (int i = 0; i < int(stars.size()); i++) {
        stars[size_t(i)]->Owner().SetActive(isShown && i < max);
        if (i == level && hint) stars[size_t(i)]->SetImageHint();
        else stars[size_t(i)]->SetImage(i < level);
    }
}
