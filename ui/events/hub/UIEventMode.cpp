// The Events tab, with a card for each event of the calendar.
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/UINoti.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/UIToast.h"
#include "save/events/NewHero.h"
#include "ui/events/hub/EventModeItem.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/menu/UIFixMenu.h"

namespace {
constexpr const char* HighlightColor = "green";

// The card of an event. If the player has unlocked the event but its next season has not started, a strip replaces the
// card.
class UIEventModeItem : public Component {
public:
    Object *card = nullptr, *uiLock = nullptr, *uiUnlock = nullptr, *uiNotify = nullptr, *uiClosed = nullptr;
    Text *txtTitle = nullptr, *txtClosed = nullptr, *txtTimeRemaining = nullptr, *txtPlayTime = nullptr;
    Text *txtUnlockRequire = nullptr, *txtAlsoReturns = nullptr, *dialogText = nullptr, *txtReturns = nullptr;
    std::string description;  // translation key
    FIELDS(card, uiLock, uiUnlock, uiNotify, uiClosed, txtTitle, txtClosed, txtTimeRemaining, txtPlayTime,
           txtUnlockRequire, txtAlsoReturns, dialogText, txtReturns, description)
    ACTIONS(OnClick)

    void Set(const EventModeItem& newItem) {
        item = newItem;
        RunWhileActive(UpdateEverySecond(), Segment::Real);
    }

    void OnClick() {
        const EventSpec& event = item.GetSpec();
        if (!item.IsUnlock) GetPanel<UIToast>().ShowRefusal(item.GetUnlockRequirementText());
        else if (!event.Window.IsInSeason()) GetPanel<UIToast>().ShowRefusal(event.Window.GetNextEventStartMessage());
        else OpenPanel(event.ScreenPath);
    }

private:
    Routine UpdateEverySecond() {
        while (true) {
            Redraw();
            co_await Seconds(1);
        }
    }

    void Redraw() {
        const bool isWaitingForNextSeason = item.IsUnlock && !item.GetSpec().Window.IsInSeason();
        ReduceToStrip(isWaitingForNextSeason);
        ShowTitle();
        ShowLock();
        ShowTickets();
        ShowCountdown();
        dialogText->SetTerm(description);
    }
    void ReduceToStrip(bool isReduced) {
        card->SetActive(!isReduced);
        uiClosed->SetActive(isReduced);
    }
    void ShowCountdown() {
        const EventTimeWindow& window = item.GetSpec().Window;
        const bool isOnlyShopOpen = !window.IsActive() && window.IsShopOpen();
        std::string countdown = window.FormatCountdown("Ends in", HighlightColor);
        if (isOnlyShopOpen && !countdown.empty()) countdown = Tr("End_Event") + ". " + countdown;
        txtTimeRemaining->Owner().SetActive(!countdown.empty());
        txtTimeRemaining->SetText(countdown);
    }
    void ShowTitle() {
        const std::string title = Tr(Format("EventMode/event_{0}", int(item.Id)));
        txtTitle->SetText(title);
        txtClosed->SetText(title);
        txtReturns->SetText(item.GetSpec().Window.GetNextEventStartMessage());
    }
    // If the event is locked, shows which zone unlocks it. Between two seasons, also shows when the next season starts.
    void ShowLock() {
        const EventTimeWindow& window = item.GetSpec().Window;
        uiLock->SetActive(!item.IsUnlock);
        uiUnlock->SetActive(item.IsUnlock);
        txtUnlockRequire->SetText(item.GetUnlockRequirementText());
        txtAlsoReturns->Owner().SetActive(!window.IsInSeason());
        txtAlsoReturns->SetText(window.GetNextEventStartMessage());
    }
    void ShowTickets() {
        const EventSpec& event = item.GetSpec();
        const int ticketCount = event.Ticket.GetCount();
        const bool isActive = event.Window.IsActive();
        uiNotify->SetActive(item.IsUnlock && isActive && ticketCount > 0);
        txtPlayTime->Owner().SetActive(isActive);
        txtPlayTime->SetText(Tr("EventMode/daily_playtime") + " " +
                             TextMeshUtility::ChangeColor(std::to_string(ticketCount), HighlightColor));
    }

    EventModeItem item;
};
COMPONENT(UIEventModeItem);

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
        Listen(On::BannerHeroChanged, &UIEventMode::ShowBannerHero);
    }

    void OnStart() override {
        ShowBannerHero();
        items = EventModeItem::GetAll();
    }

    void CreateCards() {
        for (auto* card : cards->FindComponentsInChildren<UIEventModeItem>()) Pool::Release(card->Owner());
        for (const EventModeItem& item : items) {
            const Template& cardTemplate = *Template::Find("EventCard" + GetEnumName(item.Id));
            Pool::Spawn<UIEventModeItem>(cardTemplate, *cards)->Set(item);
        }
    }

    void OnRequestChangeToEvent(EventModeID id) { OpenPanel(EventSpec::Get(GameEvent(id)).ScreenPath); }
    void OnHideUI(const std::string&) {
        if (IsActive()) CreateCards();
    }

    void ShowBannerHero() { GetPanel<UIFixMenu>().UpdateIconEvent(EventSpec::Get(GameEvent::NewHero).GetTokenIcon()); }

    // Updates the event cards on the Events tab. If the event of the new hero has ended, opens the Battle tab instead.
    // The Events tab stays open if the player had not unlocked this event, or if an event panel is open.
    void OnEventPeriodEnded(GameEvent event) {
        if (!IsActive()) return;
        const bool isUnlockedHeroEvent =
            event == GameEvent::NewHero && EventModeItem::Create(EventModeID::NewHero).IsUnlock;
        if (isUnlockedHeroEvent && !IsAnyEventPanelOpen()) GetPanel<UIFixMenu>().ChangeStatus(TabViewStatus::Battle);
        else CreateCards();
    }
    static bool IsAnyEventPanelOpen() {
        const auto eventPanels = SceneRoot::GetCurrent()->Owner().FindComponentsInChildren<EventPanel>();
        return std::ranges::any_of(eventPanels, &EventPanel::IsActive);
    }

    std::vector<EventModeItem> items;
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
