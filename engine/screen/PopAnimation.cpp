#include "engine/screen/PopAnimation.h"

#include "engine/sound/Sound.h"

COMPONENT(PopIn);
COMPONENT(PopOut);

void PopIn::OnEnable() {
    if (!Sound.empty()) ::Sound::Play(Sound);
    const Motion motion{.Seconds = Seconds, .Curve = Ease::OutBack, .Delay = Delay, .RealTime = true};
    animation = Animate(Owner(), motion, [this](float progress) { ApplyProgress(progress); });
}

void PopIn::ApplyProgress(float progress) {
    constexpr float initialOpacity = .2f, opacityGain = 2;  // opaque after 40 % of the animation
    Owner().Scale = normalScale * Lerp(From, 1, progress);
    Box* box = GetComponent<Box>();
    if (!box) return;
    const bool isWaiting = progress == 0 && Delay > 0;
    box->Alpha = isWaiting ? 0 : std::min(1.f, initialOpacity + opacityGain * progress);
}

void PopIn::OnDisable() {
    animation.Stop();
    Owner().Scale = normalScale;
}

void PopOut::HideWithAnimation() {
    const bool isHiddenWithParent = !IsActive();
    if (isHiddenWithParent) {
        Owner().SetActive(false);
        return;
    }
    Box& box = *GetComponent<Box>();
    if (box.IsClosing) return;
    box.IsClosing = true;  // from now on, the box ignores touches
    previousDrawingOrder = box.Order;
    const bool hasOwnOrder = Order != 0;
    if (hasOwnOrder) box.Order = Order;
    // Some parts may still be growing, which would change the same scales.
    for (PopIn* popIn : Owner().FindComponentsInChildren<PopIn>()) popIn->StopAnimation();
    animation = Animate(Owner(), {.Seconds = Seconds, .Curve = Ease::InQuad, .RealTime = true},
                        [this](float progress) { ShrinkAndFade(progress); });
    animation.OnComplete([this] { Owner().SetActive(false); });
}

// Shrinks only visible parts, because the layout of a part that was never shown may not be up to date.
void PopOut::ShrinkAndFade(float progress) {
    for (PopIn* popIn : Owner().FindComponentsInChildren<PopIn>()) {
        const Box* box = popIn->GetComponent<Box>();
        const bool isWaitingForDelay = box && box->Alpha == 0;
        if (popIn->IsActive() && !isWaitingForDelay) popIn->ApplyProgress(1 - progress);
    }
    GetComponent<Box>()->Alpha = 1 - progress;
}

void PopOut::OnDisable() {
    animation.Stop();
    Box& box = *GetComponent<Box>();
    if (box.IsClosing) box.Order = previousDrawingOrder;
    box.IsClosing = false;
    box.Alpha = 1;
}
