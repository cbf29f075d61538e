#include "engine/world/Object.h"
#include "framework/Events.h"
#include "save/run/Zone.h"

namespace {
// Tells in the first seconds of a run what it is about.
class UIRunGoal : public Component {
public:
    Object* content = nullptr;
    float Delay = 2, Lasts = 6;  // seconds of battle: the name of the level stands there first
    FIELDS(content, Delay, Lasts)

private:
    void OnWake() override { Listen(On::RunGame, &UIRunGoal::OnRunGame); }
    void OnRunGame() {
        if (Live::Zone.Level == 0) Run(Tell());
    }
    Routine Tell() {
        co_await Seconds(Delay);
        content->SetActive(true);
        co_await Seconds(Lasts);
        content->SetActive(false);
    }
};
COMPONENT(UIRunGoal)
}  // namespace
