#include "engine/screen/Image.h"

// Moves a picture up so that its lower border is at the object's position instead of its center. Each copy has a
// slightly different size.
class Standing : public Component {
public:
    float Foot = -.2f;  // offset of the lower border, in units
    float Vary = .1f;   // maximum change of the size, as a fraction
    FIELDS(Foot, Vary)

protected:
    void OnWake() override {
        static int count = 0;
        constexpr int sizeCount = 5;
        const float sizeChange = float(count++ * 2 % sizeCount) / (sizeCount - 1) * 2 - 1;  // from -1 to 1
        Owner().Scale = Owner().Scale * (1 + Vary * sizeChange);
        const float height = GetComponent<Image>()->Pic.Size().Y / PixelsPerUnit * Owner().Scale.Y;
        Owner().Position.Y = height / 2 + Foot;
    }
};
COMPONENT(Standing);
