#include "engine/screen/Image.h"

// Moves a picture up so that its lower border is at the object's position instead of its center.
class Standing : public Component {
public:
    float Foot = -.2f;  // offset of the lower border, in units
    FIELDS(Foot)

protected:
    void OnWake() override {
        const float height = GetComponent<Image>()->Pic.Size().Y / PixelsPerUnit * Owner().Scale.Y;
        Owner().Position.Y = height / 2 + Foot;
    }
};
COMPONENT(Standing);
