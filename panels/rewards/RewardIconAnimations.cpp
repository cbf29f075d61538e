// The animations of reward icons: they pop up one after the other, and swing while the player can claim the reward.
#include "engine/world/Tween.h"
#include "panels/rewards/UIRewardItem.h"

void UIRewardItem::AnimateIcons(Object& parent) {
    constexpr float growthDuration = .15f, interval = .1f;  // seconds
    float delay = 0;
    for (auto* icon : parent.FindComponentsInChildren<UIRewardItem>()) {
        icon->Owner().Scale = {0, 0};
        icon->popAnimation =
            ScaleTo(icon->Owner(), {1, 1},
                    {.Seconds = growthDuration, .Curve = Ease::OutBack, .Delay = delay, .RealTime = true});
        delay += interval;
    }
}

void UIRewardItem::SetSwinging(bool isSwinging) {
    swinging.Stop();
    imgIcon->Owner().Rotation = 0;
    if (isSwinging) StartSwinging();
}

void UIRewardItem::StartSwinging() {
    constexpr float maxAngle = 9;          // degrees to each side
    constexpr float swingDuration = .18f;  // seconds from one side to the other
    Object& icon = imgIcon->Owner();
    swinging = Animate(icon,
                       {.Seconds = swingDuration,
                        .Curve = Ease::InOutSine,
                        .RealTime = true,
                        .Times = ::Motion::Endless,
                        .BackAndForth = true},
                       [&icon](float progress) { icon.Rotation = Lerp(-maxAngle, maxAngle, progress); });
}

// Called when the icon returns to the pool. Another reward may use it next.
void UIRewardItem::OnDisable() {
    SetSwinging(false);
    if (!popAnimation.IsDone()) Owner().Scale = {1, 1};
    popAnimation.Stop();
    for (Object* mark : {objCheck, objLock, objLight}) mark->SetActive(false);
}
