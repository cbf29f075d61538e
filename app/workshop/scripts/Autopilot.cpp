#include <set>

#include "app/workshop/scripts/Steering.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "engine/world/World.h"
#include "ui/battle/choice/UIAbilityItem.h"

namespace {
// Plays the game like a human player: dodges enemies and their attacks, collects loot, chooses cards, and confirms
// dialogs.
class Autopilot : public Component {
public:
    bool IsStraight = false;  // makes the hero walk in one direction while there are enemies

    void Start() { Run(TapButtons(), {}, Segment::Real); }

protected:
    void Update() override {
        Player* player = Player::S();
        if (!player) return;
        if (Time::StepCount() % StepsPerDecision == 0 && !Time::IsPaused()) direction = GetDirection(*player);
        Script::MoveJoystick(direction);
    }
    void OnDisable() override { Script::MoveJoystick({}); }

private:
    static constexpr int StepsPerDecision = 4;

    Routine TapButtons() {
        // The buttons that the autopilot presses, in order of preference. The last entries lead from the shop, which
        // opens after a defeat, back to the battle tab.
        static const char* buttons[] = {"btnTap2Play", "objBtnChoose#1", "objBtnContinue",   "objTap2Continue",
                                        "btnWatch",    "spinButton",     "tapToContinueBtn", "tap2ContinueBtn",
                                        "btnNoThank",  "btnOk",          "buttonYes",        "continueButton",
                                        "btnStart",    "tabBattle"};
        for (;;) {
            co_await Seconds(.4);
            if (!IsEnabled()) continue;
            std::set<std::string> visibleNames = GetVisibleNames();
            if (visibleNames.contains("objBtnGet") && Script::PressObject(GetPreferredCard())) continue;
            for (std::string button : buttons)
                if (visibleNames.contains(button.substr(0, button.find('#'))) && Script::PressObject(button)) break;
        }
    }

    // Returns the names of all visible objects. One search for all buttons is much faster than a search for each
    // button.
    static std::set<std::string> GetVisibleNames() {
        std::set<std::string> names;
        for (const VisibleBox& box : Screens::GetVisibleBoxes()) names.insert(box.SourceBox->Owner().Name);
        return names;
    }

    // Returns the button of the first offered attack ability, or of the first card if no attack ability is offered.
    static std::string GetPreferredCard() {
        int number = 0;
        for (auto* card : World::GetScene().FindComponentsInChildren<UIAbilityItem>()) {
            if (!card->objBtnGet->IsActive()) continue;
            number++;
            if (card->Offer.Ability && card->Offer.Ability->Style == AbilityStyle::Attack)
                return "objBtnGet#" + std::to_string(number);
        }
        return "objBtnGet#1";
    }

    Direction GetDirection(const Player& player) const {
        bool isChased = !Factory::GetCurrent()->GetLivingEnemies().empty();
        return IsStraight && isChased ? Direction(Vec{.3f, 1}) : ChooseMoveDirection(player, direction);
    }

    Direction direction;
};
COMPONENT(Autopilot)

void SetMode(ScriptWords& words) {
    std::string mode = words.ReadText();
    auto* autopilot = World::Find<Autopilot>();
    if (!autopilot) {
        autopilot = &World::GetPersistentRoot().AddChild("Autopilot").AddComponent<Autopilot>();
        autopilot->Start();
    }
    autopilot->IsStraight = mode == "straight";
    autopilot->SetEnabled(mode != "off");
}
const ScriptCommand autopilotCommand(
    "autopilot on|off|straight",
    "fights, chooses cards, claims rewards and confirms questions; straight: only walks in one direction", SetMode);
}  // namespace
