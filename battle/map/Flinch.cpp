#include "battle/map/Flinch.h"

#include "engine/screen/Image.h"
#include "engine/world/Tween.h"

void Flinch(Object& picture) {
    constexpr float seconds = .15f, degrees = 5;
    Animate(picture, {.Seconds = seconds}, [&picture](float done) {
        picture.Rotation = degrees * (1 - done);
        picture.Get<Image>()->Flash = {1, 1, 1, 1 - done};
    });
}
