#include "ui/battle/choice/StarIconImage.h"

#include "engine/screen/Box.h"

COMPONENT(StarIconImage)

void StarIconImage::SetImage(bool isFilled) {
    blinking.Stop();
    iconStarActive->GetComponent<Box>()->Alpha = 1;
    iconStarActive->SetActive(isFilled);
    iconStarInActive->SetActive(!isFilled);
}

void StarIconImage::SetImageHint() {
    SetImage(true);
    iconStarInActive->SetActive(true);
    blinking =
        Animate(*iconStarActive, {.Seconds = .5f, .RealTime = true, .Times = 0, .BackAndForth = true},
                [box = iconStarActive->GetComponent<Box>()](float progress) { box->Alpha = 1 - .8f * progress; });
}
