#include "engine/screen/Image.h"

// Draws a soft shadow on the ground. It starts at the foot of a standing picture and falls to the right, because the
// sun is in the upper left.
class CastShadow : public Visual {
public:
    float Bottom = .46f;  // distance from the center of the picture to the ground, in heights
    float Height = .34f;  // height of the shadow, as a fraction of the picture's width; low for fences and gates
    FIELDS(Bottom, Height)

    void DrawShadow(const Rect&) override {
        static const Picture shadow = Picture::Find("Map/Shadow");
        if (!shadow) return;
        constexpr float relativeWidth = 1.1f, relativeOffset = .13f;
        const Vec size = GetComponent<Image>()->Pic.Size();
        const Point center{size.X * relativeOffset, size.Y * Bottom};
        shadow.Draw(Rect::FromCenter(center, {size.X * relativeWidth, size.X * Height}));
    }
};
COMPONENT(CastShadow);
