#include "battle/map/BlurSprites.h"

#include "engine/screen/Image.h"

COMPONENT(BlurSprites)

void BlurSprites::OnBlur() {
    if (behind++ > 0) return;
    for (Image* image : Owner().AllBelow<Image>()) image->Tint.A /= 2;
}
void BlurSprites::OffBlur() {
    if (--behind > 0) return;
    for (Image* image : Owner().AllBelow<Image>()) image->Tint.A *= 2;
}
