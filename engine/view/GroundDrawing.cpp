/*
 * Draws pictures around their own center, so that mirroring and rotation do not move them, and
 * scales colors.
 */
#include "engine/view/GroundDrawing.h"

#include <algorithm>

void GroundDrawing::DrawPicture(const Picture& picture, Point center, const PictureLook& look) {
    const Vec scale{look.IsMirrored ? -1.f : 1.f, 1};
    Renderer::TransformScope transform(Transform::Create(ToPixel(center), scale, look.Rotation));
    picture.Draw(Rect::FromCenter({}, picture.Size() * look.Size), look.Tint);
}

Color GroundDrawing::ChangeBrightness(Color color, float change) {
    const float factor = 1 + change;
    // With a change of .5, a red of .8 becomes 1.2 and is limited to 1; alpha stays the same.
    return {std::min(1.f, color.R * factor), std::min(1.f, color.G * factor), std::min(1.f, color.B * factor), color.A};
}
