// The test script command `autopilot`, which plays the game like a person. Long tests and measurements use it.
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
// The buttons that the autopilot presses, starting with the most important one. `#1` selects the first of several
// buttons with the same name.
const std::string ButtonsByPriority[] = {
    "btnTap2Play",       // starts the game after it has loaded
    "objBtnChoose#1",    // chooses an evolution
    "objBtnContinue",    // closes the card selection
    "objTap2Continue",   // continues a tutorial
    "btnWatch",          // watches an ad to revive the hero
    "spinButton",        // spins the wheel
    "tapToContinueBtn",  // closes results
    "tap2ContinueBtn",   // closes rewards
    "btnNoThank",        // collects a reward without watching an ad
    "btnOk",             // closes news
    "buttonYes",         // answers a question
    "continueButton",    // closes the result of a season
    "btnStart",          // starts a battle
    "tabBattle",         // returns from the shop, which opens after a defeat
};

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
            if (IsEnabled()) TapMostImportantButton();
        }
    }

    // Chooses a card, or presses the first button of `ButtonsByPriority` that is visible.
    static void TapMostImportantButton() {
        const std::set<std::string> visibleNames = GetVisibleNames();
        const bool areCardsOffered = visibleNames.contains("objBtnGet");
        if (areCardsOffered && Script::PressObject(GetPreferredCard())) return;
        for (const std::string& button : ButtonsByPriority)
            if (visibleNames.contains(RemoveNumber(button)) && Script::PressObject(button)) return;
    }

    // Returns "objBtnChoose" for "objBtnChoose#1".
    static std::string RemoveNumber(const std::string& buttonName) {
        return buttonName.substr(0, buttonName.find('#'));
    }

    // Returns the names of all visible objects. One search for all buttons is much faster than a search for each
    // button.
    static std::set<std::string> GetVisibleNames() {
        std::set<std::string> names;
        for (const VisibleBox& box : Screens::GetVisibleUiBoxes()) names.insert(box.SourceBox->Owner().Name);
        return names;
    }

    // Returns the button of the first offered attack ability, or of the first card if no attack ability is offered. The
    // number in "objBtnGet#2" counts visible objects in the same order in which FindComponentsInChildren() finds them.
    static std::string GetPreferredCard() {
        std::vector<UIAbilityItem*> cards = World::GetScene().FindComponentsInChildren<UIAbilityItem>();
        std::erase_if(cards, [](const UIAbilityItem* card) { return !card->objBtnGet->IsActive(); });
        const auto attackCard = std::ranges::find_if(cards, OffersAttack);
        const long cardIndex = attackCard == cards.end() ? 0 : attackCard - cards.begin();
        return "objBtnGet#" + std::to_string(cardIndex + 1);
    }

    static bool OffersAttack(const UIAbilityItem* card) {
        const AbilityEntity* ability = card->Offer.Ability;
        return ability && ability->Style == AbilityStyle::Attack;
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
