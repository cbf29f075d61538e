#include "content/Constant.h"
#include "engine/base/Format.h"
#include "engine/screen/Text.h"
#include "engine/world/Scene.h"
#include "modes/pizza/ZoneBFData.h"
#include "panels/dialogs/ShowToast.h"
#include "save/run/Zone.h"
#include "ui/events/spec/EventSpec.h"
#include "ui/menu/MenuGameScene.h"

namespace {
// Lets the player choose the difficulty of a pizza battle. The choice costs a ticket and starts the battle.
class UILevel : public UIBackableView {
public:
    void StartBattle(LevelBF difficulty) {
        const EventSpec& pizzaEvent = EventSpec::Get(GameEvent::BattleFood);
        if (Scenes::HasPreloadedScene()) return;
        Hide();
        if (!pizzaEvent.Window.IsActive()) ShowToast("End_Event");
        else if (pizzaEvent.Ticket.CanPayOrOfferTickets()) OpenBattleScene(pizzaEvent, difficulty);
    }

private:
    static void OpenBattleScene(const EventSpec& pizzaEvent, LevelBF difficulty) {
        constexpr float loadingScreenDuration = 1;  // seconds
        const bool sceneExists = GetMenuScene()->OpenScene(pizzaEvent.Run.Scene, loadingScreenDuration);
        if (!sceneExists) return;
        pizzaEvent.Ticket.PayForRun();
        Live::Zone.Clear();
        Live::Zone.SetZone(pizzaEvent.Run.Zone);
        Live::ZoneBF.Level = difficulty;
    }
};
COMPONENT(UILevel, UIBackableView);

// The button for a difficulty. It also shows the pizza multiplier of this difficulty.
class UIButtonLevel : public Component {
public:
    LevelBF level = LevelBF::Easy;
    Text* txtXvalue = nullptr;
    FIELDS(level, txtXvalue)
    ACTIONS(OnClick)

    void OnClick() { Owner().FindComponentInParents<UILevel>()->StartBattle(level); }

private:
    void OnWake() override { txtXvalue->SetText(Format("X{0}", Constant::LevelBattleFood.at(level))); }
};
COMPONENT(UIButtonLevel);
}  // namespace
