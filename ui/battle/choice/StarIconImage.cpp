#include "ui/battle/choice/StarIconImage.h"

#include "engine/screen/Box.h"

COMPONENT(StarIconImage);

void StarIconImage::SetImage(bool isStarFilled) {
    blinking.Stop();
    iconStarActive->GetComponent<Box>()->Alpha = 1;
    iconStarActive->SetActive(isStarFilled);
    iconStarInActive->SetActive(!isStarFilled);
}

void StarIconImage::SetImageHint() {
    constexpr float opacityDecrease = .8f, blinkDuration = .5f;  // duration in seconds
    SetImage(true);
    iconStarInActive->SetActive(true);
    Box* filledStar = iconStarActive->GetComponent<Box>();
    blinking = Animate(*iconStarActive,
                       {.Seconds = blinkDuration, .RealTime = true, .Times = Motion::Endless, .BackAndForth = true},
                       [filledStar](float progress) { filledStar->Alpha = 1 - opacityDecrease * progress; });
}
