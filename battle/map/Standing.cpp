#include "engine/screen/Image.h"

// Lifts a picture so that its lower border, and not its middle, is where it stands.
class Standing : public Component {
public:
    float Foot = -.2f;  // how far above the place of the object above it the border comes to lie
    FIELDS(Foot)

protected:
    void OnWake() override { Owner().Position.Y = Get<Image>()->Pic.Size().Y / 2 / PixelsPerUnit + Foot; }
};
COMPONENT(Standing)
