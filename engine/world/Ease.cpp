#include "engine/world/Tween.h"

#include <cmath>
#include <numbers>

namespace {
// Follows four arcs of decreasing height, like a ball that falls on the floor.
float ApplyBounce(float progress) {
    constexpr float curvature = 7.5625f;
    constexpr struct {
        float End, Middle, Floor;
    } arcs[] = {{.3636f, 0, 0}, {.7273f, .5455f, .75f}, {.9091f, .8182f, .9375f}, {2, .9545f, .984375f}};
    for (auto& arc : arcs)
        if (progress < arc.End) return curvature * (progress - arc.Middle) * (progress - arc.Middle) + arc.Floor;
    return progress;
}
}  // namespace

float ApplyEase(Ease ease, float t) {
    constexpr float pi = std::numbers::pi_v<float>, back = 1.70158f, suddenness = .125f;
    float rest = 1 - t;
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::InSine:
            return 1 - std::cos(t * pi / 2);
        case Ease::OutSine:
            return std::sin(t * pi / 2);
        case Ease::InOutSine:
            return (1 - std::cos(t * pi)) / 2;
        case Ease::InQuad:
            return t * t;
        case Ease::OutQuad:
            return 1 - rest * rest;
        case Ease::InOutQuad:
            return t < .5f ? 2 * t * t : 1 - 2 * rest * rest;
        case Ease::OutCubic:
            return 1 - rest * rest * rest;
        case Ease::InBack:
            return t * t * ((back + 1) * t - back);
        case Ease::OutBack:
            return 1 - rest * rest * ((back + 1) * rest - back);
        case Ease::OutCirc:
            return std::sqrt(1 - rest * rest);
        case Ease::OutBounce:
            return ApplyBounce(t);
        case Ease::InSudden:
            return 1 - std::pow(rest, suddenness);
        case Ease::OutSudden:
            return std::pow(t, suddenness);
    }
    return t;
}
