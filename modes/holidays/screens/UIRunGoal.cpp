#include "engine/world/Object.h"
#include "framework/Events.h"
#include "save/run/Zone.h"
#include "ui/battle/hud/UIMainGame.h"

namespace {
// Shows the goal of the run at the start of the first level, after the level's name.
class UIRunGoal : public Component {
public:
    Object* content = nullptr;
    float Duration = 6;  // seconds
    FIELDS(content, Duration)

private:
    void OnWake() override { Listen(On::RunGame, &UIRunGoal::OnRunGame); }
    void OnRunGame() {
        if (Live::Zone.Level == 0) Run(ShowGoal());
    }
    Routine ShowGoal() {
        co_await Seconds(UIMainGame::LevelNameDuration);
        content->SetActive(true);
        co_await Seconds(Duration);
        content->SetActive(false);
    }
};
COMPONENT(UIRunGoal);
}  // namespace
