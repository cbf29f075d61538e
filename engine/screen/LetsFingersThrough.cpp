#include "engine/screen/TouchTransparent.h"
#include "engine/world/Object.h"

namespace {
// Makes an object and its children ignore touches, for example an announcement that covers the joystick.
class LetsFingersThrough : public Component, public TouchTransparent {
public:
    bool IsTouchTransparent() const override { return true; }
};
COMPONENT(LetsFingersThrough)
}  // namespace
