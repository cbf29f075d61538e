#include "battle/map/BlurSprites.h"

#include "engine/screen/Image.h"

COMPONENT(BlurSprites);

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
