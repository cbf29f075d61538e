// The Events tab, with a card for each event of the calendar. The tab stands above all for one of them, the event of
// the new hero: its icon shows the medal of this event, and the tab closes when this event ends.
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "save/events/NewHero.h"
#include "ui/events/hub/UIEventModeItem.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/menu/UIFixMenu.h"

namespace {
constexpr GameEvent MainEvent = GameEvent::NewHero;

bool IsUnlocked(GameEvent event) { return EventModeItem::Create(EventModeID(event)).IsUnlock; }

class UIEventMode : public UIBackableView {
public:
    Object* cards = nullptr;
    FIELDS_AFTER(UIBackableView, cards)

    void Show() override {
        UIBackableView::Show();
        CreateCards();
    }

private:
    void OnWake() override {
        Listen(On::RequestChangeToEvent, &UIEventMode::OnRequestChangeToEvent);
        Listen(On::HideUI, &UIEventMode::OnHideUI);
        Listen(On::EventPeriodEnded, &UIEventMode::OnEventPeriodEnded);
        Listen(On::BannerHeroChanged, &UIEventMode::UpdateTabIcon);
    }

    void OnStart() override { UpdateTabIcon(); }

    void UpdateTabIcon() { GetPanel<UIFixMenu>().SetEventsTabIcon(EventSpec::Get(MainEvent).GetTokenIcon()); }

    // Creates the cards anew, because their order depends on which events are open.
    void CreateCards() {
        for (auto* card : cards->FindComponentsInChildren<UIEventModeItem>()) Pool::Release(card->Owner());
        for (const EventModeItem& item : EventModeItem::GetAll()) {
            const Template& cardTemplate = *Template::Find("EventCard" + GetEnumName(item.Id));  // each event has one
            Pool::Spawn<UIEventModeItem>(cardTemplate, *cards)->Set(item);
        }
    }

    void OnRequestChangeToEvent(EventModeID id) { OpenPanel(EventModeItem::Create(id).GetSpec().ScreenPath); }

    // Called when the player returns from the screen of any event. A visit can change the order of the cards.
    void OnHideUI(const std::string& /*eventName*/) {
        if (IsActive()) CreateCards();
    }

    void OnEventPeriodEnded(GameEvent event) {
        if (!IsActive()) return;
        // If the main event is still locked, the player has opened the tab for other events, and it stays open.
        const bool closesTab = event == MainEvent && IsUnlocked(MainEvent) && !IsAnyEventPanelOpen();
        if (closesTab) GetPanel<UIFixMenu>().OpenTab(TabViewStatus::Battle);
        else CreateCards();
    }
    static bool IsAnyEventPanelOpen() {
        const auto eventPanels = SceneRoot::GetCurrent()->Owner().FindComponentsInChildren<EventPanel>();
        return std::ranges::any_of(eventPanels, &EventPanel::IsActive);
    }
};
COMPONENT(UIEventMode, UIBackableView);
}  // namespace
