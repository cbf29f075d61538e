#include "battle/map/BlurSprites.h"

#include "engine/screen/Image.h"

COMPONENT(BlurSprites)

// If there is an area `near`, disables the detection of hidden fighters until a hero enters this area.
void BlurSprites::OnEnable() {
    if (near) behind->SetEnabled(false);
}
void BlurSprites::OnNear() {
    if (heroes++ == 0) behind->SetEnabled(true);
}
void BlurSprites::OffNear() {
    if (--heroes == 0) behind->SetEnabled(false);
}

void BlurSprites::OnBlur() {
    if (hidden++ > 0) return;
    for (Image* image : Owner().FindComponentsInChildren<Image>()) image->Tint.A /= 2;
}
void BlurSprites::OffBlur() {
    if (--hidden > 0) return;
    for (Image* image : Owner().FindComponentsInChildren<Image>()) image->Tint.A *= 2;
}
