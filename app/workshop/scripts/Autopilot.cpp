// The test script command `autopilot`, which plays the game like a person. Long tests and measurements use it.
#include "app/workshop/scripts/Steering.h"
#include "app/workshop/scripts/TapNextButton.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "engine/world/World.h"

namespace {
// Plays the game like a human player: dodges enemies and their attacks, collects loot, chooses cards, and confirms
// dialogs.
class Autopilot : public Component {
public:
    bool WalksStraight = false;  // makes the hero walk in one direction while there are enemies

    void Start() { Run(TapButtons(), Segment::Real); }

protected:
    void Update() override {
        Player* player = GetPlayer();
        if (!player) return;
        const bool isDecisionDue = Time::SimulationStepCount() % StepsPerDecision == 0;
        if (isDecisionDue && !Time::IsPaused()) direction = ChooseDirection(*player);
        Script::MoveJoystick(direction);
    }
    void OnDisable() override { Script::MoveJoystick({}); }

private:
    static constexpr int StepsPerDecision = 4;

    Routine TapButtons() {
        constexpr double interval = .4;  // seconds
        for (;;) {
            co_await Seconds(interval);
            if (IsEnabled()) TapNextButton();
        }
    }

    Direction ChooseDirection(const Player& player) const {
        const bool isChased = !Factory::GetCurrent()->GetLivingEnemies().empty();
        const Vec straightDirection{.3f, 1};  // upwards, and a little to the right
        return WalksStraight && isChased ? Direction(straightDirection) : ChooseMoveDirection(player, direction);
    }

    Direction direction;
};
COMPONENT(Autopilot);

// Returns the autopilot. Creates it at the first call, and keeps it when it is switched off.
Autopilot& GetAutopilot() {
    if (auto* autopilot = World::Find<Autopilot>()) return *autopilot;
    auto& autopilot = World::GetPersistentRoot().AddChild("Autopilot").AddComponent<Autopilot>();
    autopilot.Start();
    return autopilot;
}

void SetMode(ScriptWords& words) {
    const std::string mode = words.ReadNextText();
    const bool isKnownMode = mode == "on" || mode == "off" || mode == "straight";
    if (!isKnownMode) throw ScriptError{"the autopilot has no mode " + mode};
    Autopilot& autopilot = GetAutopilot();
    autopilot.WalksStraight = mode == "straight";
    autopilot.SetEnabled(mode != "off");
}
const ScriptCommand autopilotCommand(
    "autopilot on|off|straight",
    "fights, chooses cards, claims rewards and confirms questions; straight: only walks in one direction", SetMode);
}  // namespace
