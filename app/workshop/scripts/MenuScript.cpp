// Script commands that close any panels in the menu, for scripts that do not know which rewards and greetings appear.
#include "engine/script/Hands.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/menu/UIMainMenu.h"

namespace {
constexpr double Glance = .6;  // seconds until a panel has opened or closed
constexpr int MostTries = 60;

const AndroidBackButton& BackKey() {
    if (!MenuGameScene::S()) throw ScriptError{"this is not the menu"};
    return MenuGameScene::S()->AndroidBackButton;
}

// Presses the back key until the condition is met and remains so for `Glance` seconds.
void GoBackUntil(const std::function<bool()>& isThere) {
    for (int tries = 0; tries < MostTries; tries++) {
        Script::RunFor(Glance);
        if (isThere()) return;
        Script::PressBack();
    }
    throw ScriptError{"the back key does not lead past " + BackKey().ToString()};
}

void Dismiss(ScriptWords&) {
    GoBackUntil([] {
        bool isAtHome = BackKey().GetCount() == 1 && GetPanel<UIMainMenu>().IsActive();
        return isAtHome || !Script::FindVisibleBoxes("boxChat").empty();
    });
}
const ScriptCommand dismiss("dismiss", "closes all open panels and greetings of the menu, except for tutorials",
                            Dismiss);

// Presses a button as soon as its list has scrolled it into view. Returns false if that does not happen.
bool PressSoon(const std::string& name) {
    constexpr double patience = .3;
    return Script::WaitUntil([&] { return ScriptResult{Script::Press(name), ""}; }, patience).IsTrue;
}

void Claim(ScriptWords& words) {
    std::string name = words.ReadText();
    Script::RunFor(Glance);
    int depth = BackKey().GetCount();
    for (int tries = 0; tries < MostTries; tries++) {
        if (!PressSoon(name + "#1")) return;
        GoBackUntil([depth] { return BackKey().GetCount() <= depth; });
    }
    throw ScriptError{"there is no end to it"};
}
const ScriptCommand claim("claim NAME",
                          "taps all buttons with this name, one after the other, and closes the reward panels", Claim);
}  // namespace
