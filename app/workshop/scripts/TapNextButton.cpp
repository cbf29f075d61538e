#include "app/workshop/scripts/TapNextButton.h"

#include <set>

#include "engine/screen/Screen.h"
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

// Returns "objBtnChoose" for "objBtnChoose#1".
std::string RemoveNumber(const std::string& buttonName) { return buttonName.substr(0, buttonName.find('#')); }

// Returns the names of all visible objects. One search for all buttons is much faster than a search for each button.
std::set<std::string> GetVisibleNames() {
    std::set<std::string> names;
    for (const VisibleBox& box : Screens::GetVisibleUiBoxes()) names.insert(box.SourceBox->Owner().Name);
    return names;
}

bool OffersAttack(const UIAbilityItem* card) {
    const AbilityEntity* ability = card->Offer.Ability;
    return ability && ability->Style == AbilityStyle::Attack;
}

// Returns the button of the first offered attack ability, or of the first card if no attack ability is offered. The
// number in "objBtnGet#2" counts visible objects in the same order in which FindComponentsInChildren() finds them.
std::string GetPreferredCard() {
    std::vector<UIAbilityItem*> cards = World::GetScene().FindComponentsInChildren<UIAbilityItem>();
    std::erase_if(cards, [](const UIAbilityItem* card) { return !card->objBtnGet->IsActive(); });
    const auto attackCard = std::ranges::find_if(cards, OffersAttack);
    const long cardIndex = attackCard == cards.end() ? 0 : attackCard - cards.begin();
    return "objBtnGet#" + std::to_string(cardIndex + 1);
}
}  // namespace

void TapNextButton() {
    const std::set<std::string> visibleNames = GetVisibleNames();
    const bool areCardsOffered = visibleNames.contains("objBtnGet");
    if (areCardsOffered && Script::PressObject(GetPreferredCard())) return;
    for (const std::string& button : ButtonsByPriority)
        if (visibleNames.contains(RemoveNumber(button)) && Script::PressObject(button)) return;
}
