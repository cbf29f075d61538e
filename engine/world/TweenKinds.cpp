// Animations that change the position, scale or rotation of an object.
#include <numbers>

#include "engine/world/Tween.h"

Tween MoveTo(Object& object, Point to, Motion motion) {
    return Animate(object, motion,
                   [&object, from = object.Position, to](float t) { object.Position = Lerp(from, to, t); });
}

Tween MoveToWorld(Object& object, Point to, Motion motion) {
    return Animate(object, motion, [&object, from = object.WorldPosition(), to](float t) {
        object.SetWorldPosition(Lerp(from, to, t));
    });
}

Tween ScaleTo(Object& object, Vec to, Motion motion) {
    return Animate(object, motion, [&object, from = object.Scale, to](float t) { object.Scale = Lerp(from, to, t); });
}

Tween RotateBy(Object& object, float degrees, Motion motion) {
    return Animate(object, motion,
                   [&object, from = object.Rotation, degrees](float t) { object.Rotation = from + degrees * t; });
}

Tween JumpTo(Object& object, Point to, float height, int jumps, Motion motion) {
    return Animate(object, motion, [&object, from = object.Position, to, height, jumps](float t) {
        float arc = std::fmod(t * float(jumps), 1.f);
        object.Position = Lerp(from, to, t) + Vec{0, 4 * height * arc * (1 - arc)};
    });
}

Tween Shake(Object& object, float maxDegrees, Motion motion) {
    motion.Curve = Ease::Linear;
    return Animate(
        object, motion, [&object, from = object.Rotation, maxDegrees, swings = motion.Seconds * 10](float t) {
            object.Rotation = from + maxDegrees * (1 - t) * std::sin(t * swings * 2 * std::numbers::pi_v<float>);
        });
}
