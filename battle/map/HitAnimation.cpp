#include "battle/map/HitAnimation.h"

#include "engine/base/Time.h"
#include "engine/screen/Image.h"

namespace {
void Show(Image& picture, float part) {
    constexpr float degrees = 5;
    picture.Owner().Rotation = degrees * part;
    picture.Flash = {1, 1, 1, part};
}

// Resets the image when the routine ends, because the object can return to the pool before the animation is over.
Routine Flinching(Image& picture) {
    constexpr float seconds = .15f;
    Hold upright([&picture] { Show(picture, 0); });
    for (float left = seconds; left > 0; left -= Time::Delta()) {
        Show(picture, left / seconds);
        co_await NextStep();
    }
}
}  // namespace

void PlayHitAnimation(Object& picture) {
    auto& image = *picture.Get<Image>();
    image.RunWhileActive(Flinching(image));
}
