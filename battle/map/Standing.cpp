#include "engine/screen/Image.h"

// Moves a picture up so that its lower border is at the object's position instead of its center.
class Standing : public Component {
public:
    float Foot = -.2f;  // offset of the lower border, in units
    FIELDS(Foot)

protected:
    void OnWake() override { Owner().Position.Y = GetComponent<Image>()->Pic.Size().Y / 2 / PixelsPerUnit + Foot; }
};
COMPONENT(Standing);
