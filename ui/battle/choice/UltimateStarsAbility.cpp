#include "ui/battle/choice/UltimateStarsAbility.h"

#include "ui/battle/choice/StarIconImage.h"

COMPONENT(UltimateStarsAbility);

namespace {
void StartBlinking(StarIconImage& star) { star.SetImageHint(); }
}  // namespace

void UltimateStarsAbility::Set(int level, int maxLevel, bool blinksNextStar, bool isUltimate) {
    Object& ultimateMark = *starsSupremeObject;
    ultimateMark.SetActive(isUltimate);
    const std::vector<StarIconImage*> stars = Owner().FindComponentsInChildren<StarIconImage>();
    const bool canShowAllLevels = maxLevel <= int(stars.size());
    const int visibleStarCount = canShowAllLevels && !isUltimate ? maxLevel : 0;
    int starIndex = 0;
    for (StarIconImage* star : stars) {
        const bool isReached = starIndex < level;
        const bool isNextStar = starIndex == level;
        star->Owner().SetActive(starIndex < visibleStarCount);
        if (isNextStar && blinksNextStar) StartBlinking(*star);
        else star->SetImage(isReached);
        starIndex++;
    }
}
