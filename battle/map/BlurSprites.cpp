#include "battle/map/BlurSprites.h"

#include "engine/screen/Image.h"

COMPONENT(BlurSprites);

// If there is an area `near`, disables the detection of hidden fighters until a hero enters this area.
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
