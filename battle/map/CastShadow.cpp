#include "engine/screen/Image.h"

// Draws the shadow of a standing picture. It starts at the foot of the picture and falls to the lower right, because
// the sun is in the upper left. Its shape is much simpler than the picture, so that the ground stays quiet.
class CastShadow : public Visual {
public:
    float Bottom = .42f;  // distance from the center of the picture to the ground, as a fraction of its height
    Picture Outline;      // the shape of the shadow; a block if it is empty
    FIELDS(Bottom, StoredAs("Shadow") = Outline)

    void DrawShadow(const Rect&) override {
        static const Picture block = Picture::FindOrUsePlaceholder("Part/BlockShadow");
        constexpr float length = .36f, slant = .42f;  // down and to the right, as fractions of the picture's height
        constexpr Color dark{.12f, .09f, .28f};
        constexpr float opacity = .26f;
        const Vec size = GetComponent<Image>()->Pic.Size();
        const float foot = size.Y * Bottom;
        const Transform fallToGround{{1, 0}, {-slant, -length}, {slant * foot, (1 + length) * foot}};
        DrawOptions options;
        options.Tint.A = opacity;
        options.Flash = dark;
        Renderer::TransformScope transform(fallToGround);
        const Picture& shadow = Outline ? Outline : block;
        shadow.Draw(Rect{-size.X / 2, -size.Y / 2, size.X, size.Y / 2 + foot}, options);
    }
};
COMPONENT(CastShadow);
