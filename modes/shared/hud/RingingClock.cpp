#include "engine/world/Object.h"
#include "engine/world/Tween.h"
#include "modes/shared/SideBattle.h"

namespace {
// The little clock beside the time of a battle, which rings with every second.
class RingingClock : public Component {
public:
    float Degrees = 10;  // to either side
    float Lasts = .2f;   // seconds
    FIELDS(Degrees, Lasts)

private:
    void OnStart() override { SideBattle::S()->GetClock().OnTick.Connect(*this, &RingingClock::Ring); }
    void Ring(int) { Shake(Owner(), Degrees, {.Seconds = Lasts}); }
};
COMPONENT(RingingClock)
}  // namespace
