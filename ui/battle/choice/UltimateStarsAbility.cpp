#include "ui/battle/choice/UltimateStarsAbility.h"

#include "ui/battle/choice/StarIconImage.h"

COMPONENT(UltimateStarsAbility);

namespace {
void SetFilled(StarIconImage& star, bool isFilled) { star.SetImage(isFilled); }
void StartBlinking(StarIconImage& star) { star.SetImageHint(); }
}  // namespace

void UltimateStarsAbility::Set(int abilityLevel, int maxLevel, bool isNextStarBlinking, bool isUltimate) {
    starsSupremeObject->SetActive(isUltimate);
    const std::vector<StarIconImage*> stars = Owner().FindComponentsInChildren<StarIconImage>();
    const bool hasStarForEachLevel = maxLevel <= int(stars.size());
    const bool showsStars = hasStarForEachLevel && !isUltimate;
    for (int i = 0; i < int(stars.size()); i++) {
        StarIconImage& star = *stars[i];
        const bool isVisible = showsStars && i < maxLevel;
        const bool isNextStar = i == abilityLevel;
        star.Owner().SetActive(isVisible);
        if (isVisible && isNextStar && isNextStarBlinking) StartBlinking(star);
        else SetFilled(star, i < abilityLevel);
    }
}
