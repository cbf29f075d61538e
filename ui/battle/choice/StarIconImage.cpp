#include "ui/battle/choice/StarIconImage.h"

#include "engine/screen/Box.h"

COMPONENT(StarIconImage)

void StarIconImage::SetImage(bool active) {
    blinking.Stop();
    iconStarActive->Get<Box>()->Alpha = 1;
    iconStarActive->SetActive(active);
    iconStarInActive->SetActive(!active);
}

void StarIconImage::SetImageHint() {
    SetImage(true);
    iconStarInActive->SetActive(true);
    blinking = Animate(*iconStarActive, {.Seconds = .5f, .RealTime = true, .Times = 0, .BackAndForth = true},
                       [box = iconStarActive->Get<Box>()](float progress) { box->Alpha = 1 - .8f * progress; });
}
