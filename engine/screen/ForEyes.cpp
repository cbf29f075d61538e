#include "engine/screen/SeenOnly.h"
#include "engine/world/Object.h"

namespace {
// Stands on what is announced where thumbs steer.
class ForEyes : public Component, public SeenOnly {
public:
    bool IsSeenOnly() const override { return true; }
};
COMPONENT(ForEyes)
}  // namespace
