// Opens the panels and hints of GreetingTable.cpp in the menu.
#include "engine/screen/Reaction.h"
#include "framework/GameManager.h"
#include "panels/UISceneLoader.h"
#include "ui/menu/GreetingTable.h"
#include "ui/menu/MenuGameScene.h"

namespace {
// Seconds until the first panel opens. The menu's buttons accept taps only later, so that the player cannot start a
// battle before the panel opens.
constexpr double FirstPanelDelay = .3;
static_assert(FirstPanelDelay < Reaction::GlanceTime);

class Greetings : public Component {
    void OnStart() override { Run(OpenDueGreetings()); }
    // Some panels open automatically after a victory. If the player leaves the menu before they have opened, they must
    // not open the next time.
    void OnDestroy() override { GameManager::ClearBattleResult(); }

    // Opens the greetings one after the other. Each of them waits until no other panel is open.
    Routine OpenDueGreetings() {
        const MenuGameScene& menu = *GetMenuScene();
        co_await Seconds(FirstPanelDelay);
        while (true) {
            if (menu.IsTopmostScreen()) OpenNextGreeting();
            co_await NextStep();
        }
    }

    // Opens the greeting with the highest priority that is due. Does nothing if there is none.
    void OpenNextGreeting() {
        for (const Greeting& greeting : GetGreetings()) {
            if (greeting.When == Greeting::AtOpening) {
                const bool isFirstCheck = checkedGreetings.insert(&greeting).second;
                if (!isFirstCheck) continue;
            }
            if (!greeting.IsDue()) continue;
            if (greeting.Panel) UISceneLoader::S().FindOrCreatePanel(greeting.Panel)->Show();
            greeting.Then();
            return;
        }
    }

    std::set<const Greeting*> checkedGreetings;  // greetings that are checked only once, after their check
};
COMPONENT(Greetings);
}  // namespace
