#include "ui/events/pattern/Ways.h"

#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/menu/UIFixMenu.h"

namespace {
// The panel and, where that is a season, the main screen below it.
void CloseAll() {
    for (EventPanel* panel : SceneRoot::Current()->Owner().AllBelow<EventPanel>())
        if (panel->IsActive) panel->Hide();
}

// Points at the button that it stands on for a few seconds.
class PlayHand : public Component {
    static constexpr float Lasts = 5;

    void OnEnable() override { RunWhileLive(Go(), Segment::Real); }
    Routine Go() {
        co_await Seconds(Lasts);
        Owner().SetActive(false);
    }
};
COMPONENT(PlayHand)
}  // namespace

void Follow(Way way, EventPanel& from) {
    if (way == Way::Main && from.Tabs()->ChangeStatus(EventTabStatus::Main)) return;
    bool staysNear = way == Way::Main || way == Way::Out || way == Way::Events;
    if (staysNear) from.Hide();
    else CloseAll();
    if (way == Way::Main) UISceneLoader::S().LoadUI(from.Spec().Screen);
    else Follow(way);
}

void Follow(Way way) {
    UIFixMenu& menu = Panel<UIFixMenu>();
    switch (way) {
        case Way::None:
        case Way::Out:
        case Way::Main:
            return;
        case Way::Artifacts:
            return UISceneLoader::S().LoadUI("UIArtifact");
        case Way::Battle:
            return menu.ChangeStatus(TabViewStatus::Battle);
        case Way::Play:
            menu.ChangeStatus(TabViewStatus::Battle);
            return SceneRoot::Current()->Owner().AllBelow<PlayHand>().front()->Owner().SetActive(true);
        case Way::Hero:
            return menu.ChangeStatus(TabViewStatus::Hero);
        case Way::Shop:
            return menu.ChangeStatus(TabViewStatus::Shop);
        case Way::Chests:
            return menu.GoToShop(ShopStatus::Chest);
        case Way::Banner:
            return menu.GoToShop(ShopStatus::BannerS);
        case Way::Arena:
            return menu.ChangeStatus(TabViewStatus::Arena);
        case Way::Events:
            return menu.ChangeStatus(TabViewStatus::Event);
    }
}
