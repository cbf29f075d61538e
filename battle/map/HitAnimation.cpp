#include "battle/map/HitAnimation.h"

#include "engine/base/Time.h"
#include "engine/screen/Image.h"

namespace {
void SetHitEffect(Image& picture, float strength) {
    constexpr float maxRotation = 5;  // degrees
    picture.Owner().Rotation = maxRotation * strength;
    picture.Flash = {1, 1, 1, strength};
}

// Resets the image when the routine ends, because the object can return to the pool before the animation is over.
Routine PlayHitEffect(Image& picture) {
    constexpr float duration = .15f;  // seconds
    ScopedHold reset([&picture] { SetHitEffect(picture, 0); });
    for (float remaining = duration; remaining > 0; remaining -= Time::Delta()) {
        SetHitEffect(picture, remaining / duration);
        co_await NextStep();
    }
}
}  // namespace

void PlayHitAnimation(Object& picture) {
    auto& image = *picture.GetComponent<Image>();
    image.RunWhileActive(PlayHitEffect(image));
}
