// The Events tab, with a card for each event of the calendar. The tab's icon shows the medal of the new hero.
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/UINoti.h"
#include "panels/UISceneLoader.h"
#include "save/events/NewHero.h"
#include "ui/events/hub/UIEventModeItem.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/menu/UIFixMenu.h"

namespace {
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

    void UpdateTabIcon() { GetPanel<UIFixMenu>().UpdateIconEvent(EventSpec::Get(GameEvent::NewHero).GetTokenIcon()); }

    // Creates the cards anew, because their order depends on which events are open.
    void CreateCards() {
        for (auto* card : cards->FindComponentsInChildren<UIEventModeItem>()) Pool::Release(card->Owner());
        for (const EventModeItem& item : EventModeItem::GetAll()) {
            const Template& cardTemplate = *Template::Find("EventCard" + GetEnumName(item.Id));
            Pool::Spawn<UIEventModeItem>(cardTemplate, *cards)->Set(item);
        }
    }

    void OnRequestChangeToEvent(EventModeID id) { OpenPanel(EventModeItem::Create(id).GetSpec().ScreenPath); }

    // Called when the player returns from any event.
    void OnHideUI(const std::string&) {
        if (IsActive()) CreateCards();
    }

    // Updates the cards. If the event of the new hero has ended, opens the Battle tab instead. The Events tab stays
    // open if the player had not unlocked this event, or looks at the panel of another event.
    void OnEventPeriodEnded(GameEvent event) {
        if (!IsActive()) return;
        const bool leavesTab = event == GameEvent::NewHero && EventModeItem::Create(EventModeID::NewHero).IsUnlock &&
                               !IsAnyEventPanelOpen();
        if (leavesTab) GetPanel<UIFixMenu>().OpenTab(TabViewStatus::Battle);
        else CreateCards();
    }
    static bool IsAnyEventPanelOpen() {
        const auto eventPanels = SceneRoot::GetCurrent()->Owner().FindComponentsInChildren<EventPanel>();
        return std::ranges::any_of(eventPanels, &EventPanel::IsActive);
    }
};
COMPONENT(UIEventMode, UIBackableView);

// The notification dot of the Events tab. The dot is visible if the player has a ticket for an active, unlocked event.
// Tickets for the event of the new hero do not count.
class UINotiEventModeIcon : public UINoti {
    bool HasNoti() override { return std::ranges::any_of(EventModeItem::GetAll(), HasUsableTicket); }
    static bool HasUsableTicket(const EventModeItem& item) {
        if (!item.IsUnlock || item.Id == EventModeID::NewHero) return false;
        return item.GetSpec().Window.IsActive() && item.GetSpec().Ticket.GetCount() > 0;
    }
};
COMPONENT(UINotiEventModeIcon, UINoti);
}  // namespace
