#include "engine/screen/Image.h"

// Draws the shadow of a standing picture. It has the shape of the picture, starts at its foot and falls to the lower
// right, because the sun is in the upper left.
class CastShadow : public Visual {
public:
    float Bottom = .42f;  // distance from the center of the picture to the ground, as a fraction of its height
    FIELDS(Bottom)

    void DrawShadow(const Rect&) override {
        constexpr float length = .36f, slant = .42f;  // down and to the right, as fractions of the picture's height
        constexpr Color dark{.12f, .09f, .28f};
        constexpr float opacity = .26f;
        const Picture& picture = GetComponent<Image>()->Pic;
        const float foot = picture.Size().Y * Bottom;
        const Transform fallToGround{{1, 0}, {-slant, -length}, {slant * foot, (1 + length) * foot}};
        DrawOptions options;
        options.Tint.A = opacity;
        options.Flash = dark;
        Renderer::TransformScope transform(fallToGround);
        picture.Draw(Point(), options);
    }
};
COMPONENT(CastShadow);
