#include "battle/map/BlurSprites.h"

#include "engine/screen/Image.h"

COMPONENT(BlurSprites);

// Without an area `near`, the object always checks whether fighters are behind it. With this area, it checks this only
// while a hero is inside.
void BlurSprites::OnEnable() {
    if (near) behind->SetEnabled(false);
}
void BlurSprites::OnNear() {
    nearbyHeroCount++;
    if (nearbyHeroCount == 1) behind->SetEnabled(true);
}
void BlurSprites::OffNear() {
    nearbyHeroCount--;
    if (nearbyHeroCount == 0) behind->SetEnabled(false);
}

void BlurSprites::OnBlur() {
    hiddenFighterCount++;
    if (hiddenFighterCount > 1) return;
    for (Image* image : Owner().FindComponentsInChildren<Image>()) image->Tint.A /= 2;
}
void BlurSprites::OffBlur() {
    hiddenFighterCount--;
    if (hiddenFighterCount > 0) return;
    for (Image* image : Owner().FindComponentsInChildren<Image>()) image->Tint.A *= 2;
}
