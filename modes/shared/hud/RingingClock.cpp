#include "engine/world/Object.h"
#include "engine/world/Tween.h"
#include "modes/shared/SideBattle.h"

namespace {
// The clock icon beside the remaining time. It shakes every second.
class RingingClock : public Component {
public:
    float Degrees = 10;    // maximum rotation in each direction
    float Duration = .2f;  // seconds
    FIELDS(Degrees, Duration)

private:
    void OnStart() override { SideBattle::GetCurrent()->GetClock().OnTick.Connect(*this, &RingingClock::ShakeIcon); }
    void ShakeIcon(int) { Shake(Owner(), Degrees, {.Seconds = Duration}); }
};
COMPONENT(RingingClock);
}  // namespace
