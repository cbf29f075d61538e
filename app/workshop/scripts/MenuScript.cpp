// Script commands that close all panels in the menu. Scripts use them when they cannot know which rewards and greetings
// appear.
#include "engine/script/Hands.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/menu/UIMainMenu.h"

namespace {
constexpr double PanelDelay = .6;  // seconds that a panel needs to open or close
constexpr int MaxAttempts = 60;

const AndroidBackButton& GetBackKey() {
    if (!GetMenuScene()) throw ScriptError{"this is not the menu"};
    return GetMenuScene()->AndroidBackButton;
}

// Returns the number of open panels plus 1 for the menu itself, because the menu also handles the back key.
int CountOpenPanels() { return GetBackKey().GetHandlerCount(); }

// Presses the back key repeatedly until the condition is true. Before each check, waits until panels have opened or
// closed.
void PressBackUntil(const std::function<bool()>& condition) {
    for (int attempt = 0; attempt < MaxAttempts; attempt++) {
        Script::SimulateGame(PanelDelay);
        if (condition()) return;
        Script::PressBackKey();
    }
    throw ScriptError{"the back key does not close " + GetBackKey().ToString()};
}

void Dismiss(ScriptWords&) {
    PressBackUntil([] {
        const bool isMenuClear = CountOpenPanels() == 1 && GetPanel<UIMainMenu>().IsActive();
        const bool isTutorialOpen = !Script::FindVisibleBoxes("boxChat").empty();
        return isMenuClear || isTutorialOpen;
    });
}
const ScriptCommand dismiss("dismiss", "closes all open panels and greetings of the menu, except for tutorials",
                            Dismiss);

// Waits until the list has scrolled the button into view, and presses it. Returns false if the button does not appear
// in time.
bool TryPress(const std::string& name) {
    constexpr double timeout = .3;
    return Script::WaitUntil([&] { return ScriptResult{Script::PressObject(name), ""}; }, timeout).IsTrue;
}

// Presses the first button with the given name until there is none. The button of a claimed reward disappears.
void ClaimAllRewards(ScriptWords& words) {
    const std::string buttonName = words.ReadNextText();
    const std::string firstButton = buttonName + "#1";
    Script::SimulateGame(PanelDelay);
    const int initialPanelCount = CountOpenPanels();
    auto areRewardsClosed = [&] { return CountOpenPanels() <= initialPanelCount; };
    for (int attempt = 0; attempt < MaxAttempts; attempt++) {
        const bool hasFoundReward = TryPress(firstButton);
        if (!hasFoundReward) return;
        PressBackUntil(areRewardsClosed);
    }
    throw ScriptError{"the button " + buttonName + " does not disappear"};
}
const ScriptCommand claim("claim NAME",
                          "taps all buttons with this name, one after the other, and closes the reward panels",
                          ClaimAllRewards);
}  // namespace
