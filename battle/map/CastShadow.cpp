#include "engine/screen/Image.h"

// Draws a soft shadow on the ground. It starts at the foot of a standing picture and falls to the right, because the
// sun is in the upper left.
class CastShadow : public Visual {
public:
    float Bottom = .46f;  // distance from the center of the picture to the ground, in heights
    FIELDS(Bottom)

    void DrawShadow(const Rect&) override {
        static const Picture shadow = Picture::Find("Map/Shadow");
        if (!shadow) return;
        constexpr float relativeWidth = 1.1f, relativeHeight = .34f, relativeOffset = .13f;
        const Vec size = GetComponent<Image>()->Pic.Size();
        const Point center{size.X * relativeOffset, size.Y * Bottom};
        shadow.Draw(Rect::FromCenter(center, {size.X * relativeWidth, size.X * relativeHeight}));
    }
};
COMPONENT(CastShadow);
