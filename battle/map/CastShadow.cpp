#include "engine/pictures/ShadowShape.h"
#include "engine/screen/Image.h"

// Draws the shadow of a standing picture. It starts with a dark line under the foot of the picture, such as a trunk or
// wheels, and falls to the lower right, because the sun is in the upper left. It has a simple shape, so that the ground
// stays quiet.
class CastShadow : public Visual {
public:
    Picture Outline;  // the shape of the shadow; follows the picture if it is empty
    FIELDS(StoredAs("Shadow") = Outline)

    void DrawShadow(const Rect&) override {
        const Picture& picture = GetComponent<Image>()->Pic;
        if (picture != shadowedPicture) {
            shadowedPicture = picture;
            ownShape = GetShadowShape(picture);
        }
        const Picture& shape = Outline ? Outline : ownShape;
        const Vec size{picture.Size().X, ownShape.Size().Y};
        const Rect area{-size.X / 2, -picture.Size().Y / 2, size.X, size.Y};
        constexpr float length = .32f, slant = .56f;  // down and to the right, as fractions of the picture's height
        constexpr float contactLength = 26;  // height of the picture's part that casts the dark line, in pixels
        constexpr Color dark{.12f, .09f, .28f};
        constexpr float opacity = .26f, contactOpacity = .42f;
        const float foot = area.MaxY();
        Renderer::TransformScope fallToGround({{1, 0}, {-slant, -length}, {slant * foot, (1 + length) * foot}});
        shape.Draw(area, dark.WithAlpha(opacity));
        DrawOptions contact = dark.WithAlpha(contactOpacity);
        contact.Filling = DrawOptions::Up;
        contact.Amount = std::min(1.f, contactLength / size.Y);
        shape.Draw(area, contact);
    }

private:
    Picture shadowedPicture, ownShape;
};
COMPONENT(CastShadow);
