#include "engine/world/Object.h"
#include "engine/world/Tween.h"
#include "modes/shared/SideBattle.h"

namespace {
// The clock icon beside the remaining time. It shakes with every second.
class RingingClock : public Component {
public:
    float Degrees = 10;  // maximum rotation to each side
    float Lasts = .2f;   // duration in seconds
    FIELDS(Degrees, Lasts)

private:
    void OnStart() override { SideBattle::S()->GetClock().OnTick.Connect(*this, &RingingClock::Ring); }
    void Ring(int) { Shake(Owner(), Degrees, {.Seconds = Lasts}); }
};
COMPONENT(RingingClock)
}  // namespace
