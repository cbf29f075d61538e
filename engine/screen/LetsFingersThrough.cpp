#include "engine/screen/TouchTransparent.h"
#include "engine/world/Object.h"

namespace {
// Makes an object and its children ignore touches. Used for announcements that cover the joystick.
class LetsFingersThrough : public Component, public TouchTransparent {
public:
    bool IsTouchTransparent() const override { return true; }
};
COMPONENT(LetsFingersThrough);
}  // namespace
