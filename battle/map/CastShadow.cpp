#include "engine/screen/Image.h"

// Draws the shadow of a standing picture on the ground. The sun is in the upper left.
class CastShadow : public Visual {
public:
    Vec Length{.5f, .34f};  // where the shadow of the highest point lies, to the right and downwards; in heights
    float Bottom = .46f;    // distance from the center of the picture to the ground, in heights
    float Strength = .2f;   // opacity
    FIELDS(Length, Bottom, Strength)

    void DrawShadow(const Rect&) override {
        const Picture& picture = GetComponent<Image>()->Pic;
        const float foot = picture.Size().Y * Bottom;
        // Moves each point by its height above the foot.
        const Transform toGround{{1, 0}, -Length, Point{0, foot} + Length * foot};
        Renderer::TransformScope transform(toGround);
        picture.Draw(Point(), Color{.04f, .04f, .16f, Strength});
    }
};
COMPONENT(CastShadow);
