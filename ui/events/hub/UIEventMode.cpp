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
constexpr const char* HighlightColor = "#00FFC8";

// The card of an event. While the event is closed, the card is reduced to a strip.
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
        if (!item.IsUnlock) GetPanel<UIToast>().Show(item.GetUnlockRequirementText());
        else if (!item.GetSpec().Window.IsInSeason())
            GetPanel<UIToast>().Show(item.GetSpec().Window.GetNextStartText());
        else UISceneLoader::S().LoadUI(item.GetSpec().ScreenPath);
    }

private:
    Routine UpdateEverySecond() {
        while (true) {
            Redraw();
            co_await Seconds(1);
        }
    }

    void Redraw() {
        const EventSpec& event = item.GetSpec();
        std::string title = Tr(Format("EventMode/event_{0}", int(item.Id)));
        bool isClosed = item.IsUnlock && !event.Window.IsInSeason();
        card->SetActive(!isClosed);
        uiClosed->SetActive(isClosed);
        txtTitle->SetText(title);
        txtClosed->SetText(title);
        txtReturns->SetText(event.Window.GetNextStartText());

        uiLock->SetActive(!item.IsUnlock);
        uiUnlock->SetActive(item.IsUnlock);
        txtUnlockRequire->SetText(item.GetUnlockRequirementText());
        txtAlsoReturns->Owner().SetActive(!event.Window.IsInSeason());
        txtAlsoReturns->SetText(event.Window.GetNextStartText());

        int tickets = event.Ticket.GetCount();
        uiNotify->SetActive(item.IsUnlock && event.Window.IsActive() && tickets > 0);
        txtPlayTime->Owner().SetActive(event.Window.IsActive());
        txtPlayTime->SetText(Tr("EventMode/daily_playtime") + " " +
                             TextMeshUtility::ChangeColor(std::to_string(tickets), HighlightColor));
        dialogText->SetTerm(description);
        std::string countdown = event.Window.FormatCountdown("Ends in", HighlightColor);
        txtTimeRemaining->Owner().SetActive(!countdown.empty());
        txtTimeRemaining->SetText(countdown);
    }

    EventModeItem item;
};
COMPONENT(UIEventModeItem)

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
        Listen(On::EventPeriodChanged, &UIEventMode::OnEventPeriodChanged);
        Listen(On::BannerHeroChanged, &UIEventMode::ShowBannerHero);
    }

    void OnStart() override {
        ShowBannerHero();
        items = EventModeItem::GetAll();
    }

    void CreateCards() {
        for (auto* card : cards->FindComponentsInChildren<UIEventModeItem>()) Pool::Release(card->Owner());
        for (const EventModeItem& item : items)
            Pool::Spawn<UIEventModeItem>(*Template::Find("EventCard" + GetEnumName(item.Id)), *cards)->Set(item);
    }

    void OnRequestChangeToEvent(EventModeID id) { UISceneLoader::S().LoadUI(EventSpec::Get(GameEvent(id)).ScreenPath); }
    void OnHideUI(const std::string&) {
        if (IsActive()) CreateCards();
    }

    void ShowBannerHero() { GetPanel<UIFixMenu>().UpdateIconEvent(EventSpec::Get(GameEvent::NewHero).GetTokenIcon()); }

    // Updates the cards. If the new hero's event has changed while no event screen was open, opens the Battle tab
    // instead, but only for players who have unlocked this event.
    void OnEventPeriodChanged(GameEvent event) {
        if (!IsActive()) return;
        std::vector<EventPanel*> screens = SceneRoot::GetCurrent()->Owner().FindComponentsInChildren<EventPanel>();
        bool isListVisible = std::ranges::none_of(screens, &EventPanel::IsActive);
        bool wasUnlocked = event == GameEvent::NewHero && EventModeItem::Create(EventModeID::NewHero).IsUnlock;
        if (wasUnlocked && isListVisible) GetPanel<UIFixMenu>().ChangeStatus(TabViewStatus::Battle);
        else CreateCards();
    }

    std::vector<EventModeItem> items;
};
COMPONENT(UIEventMode, UIBackableView)

// The notification dot of the Events tab. It is visible if the player has a ticket for an active, unlocked event.
// Ignores the event of the new hero.
class UINotiEventModeIcon : public UINoti {
    bool HasNoti() override {
        return std::ranges::any_of(EventModeItem::GetAll(), [](const EventModeItem& item) {
            return item.Id != EventModeID::NewHero && item.IsUnlock && item.GetSpec().Window.IsActive() &&
                   item.GetSpec().Ticket.GetCount() > 0;
        });
    }
};
COMPONENT(UINotiEventModeIcon, UINoti)
}  // namespace
