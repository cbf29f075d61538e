#include "battle/attacks/SlowArea.h"
#include "save/Tuning.h"

// Slows heroes and enemies while they are in the swamp.
class Swamp : public SlowArea {
protected:
    void OnWake() override {
        Agent = ObjectTag::Swamp;
        Percent = Tuning().SlowSwamp;
    }
};
COMPONENT(Swamp, SlowArea);
