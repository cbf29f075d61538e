#include "ui/battle/choice/UltimateStarsAbility.h"

#include "ui/battle/choice/StarIconImage.h"

COMPONENT(UltimateStarsAbility);

void UltimateStarsAbility::Set(int level, int maxLevel, bool blinksNextStar, bool isUltimate) {
    starsSupremeObject->SetActive(isUltimate);
    const std::vector<StarIconImage*> stars = Owner().FindComponentsInChildren<StarIconImage>();
    const bool hasEnoughStars = maxLevel <= int(stars.size());
    const int visibleStarCount = hasEnoughStars && !isUltimate ? maxLevel : 0;
    int starIndex = 0;
    for (StarIconImage* star : stars) {
        star->Owner().SetActive(starIndex < visibleStarCount);
        const bool isNextLevel = starIndex == level;
        if (isNextLevel && blinksNextStar) star->SetImageHint();
        else star->SetImage(starIndex < level);
        starIndex++;
    }
}
