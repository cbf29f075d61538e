#include "engine/screen/TouchTransparent.h"
#include "engine/world/Object.h"

namespace {
// For what is announced where the player steers: his thumb reaches the stick below.
class LetsFingersThrough : public Component, public TouchTransparent {
public:
    bool IsTouchTransparent() const override { return true; }
};
COMPONENT(LetsFingersThrough)
}  // namespace
