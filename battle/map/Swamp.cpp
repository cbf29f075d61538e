#include "battle/attacks/SlowArea.h"
#include "save/Tuning.h"

// Slows heroes and enemies alike for as long as they wade in it.
class Swamp : public SlowArea {
protected:
    void OnWake() override {
        Agent = ObjectTag::Swamp;
        Percent = Tuning().SlowSwamp;
    }
};
COMPONENT(Swamp, SlowArea)
