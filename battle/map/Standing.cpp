#include <cmath>

#include "engine/screen/Image.h"

// Moves a picture so that its lower border is at a fixed distance from the object's position. Each copy has a slightly
// different size.
class Standing : public Component {
public:
    float Foot = -1.2f;      // offset of the lower border, in units
    float Vary = .1f;        // maximum change of the size, as a fraction
    float MaxHeight = 2.6f;  // in units; higher pictures are drawn smaller, so that they do not hide fighters
    FIELDS(Foot, Vary, MaxHeight)

protected:
    void OnWake() override {
        static int count = 0;
        constexpr int sizeCount = 5;
        const float sizeChange = float(count++ * 2 % sizeCount) / (sizeCount - 1) * 2 - 1;  // from -1 to 1
        Owner().Scale = Owner().Scale * (1 + Vary * sizeChange);
        const float fullHeight = GetComponent<Image>()->Pic.Size().Y / PixelsPerUnit * Owner().Scale.Y;
        const float height = std::min(fullHeight, MaxHeight);
        const float shrinkage = height / fullHeight;
        Owner().Scale = Owner().Scale.ScaledBy({std::sqrt(shrinkage), shrinkage});
        Owner().Position.Y = height / 2 + Foot;
    }
};
COMPONENT(Standing);
