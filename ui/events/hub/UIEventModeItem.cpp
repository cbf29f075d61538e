// The card of an event in the Events tab. A season has two parts. First, the event is active, and the player can start
// its battles. Then, only its shop is open for some days. Between two seasons, a narrow strip replaces the card if the
// player has unlocked the event. Everything is updated each second, because these states change while the tab is open.
#include "ui/events/hub/UIEventModeItem.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/UIToast.h"

COMPONENT(UIEventModeItem);

namespace {
constexpr const char* HighlightColor = "#00FFC8";
}

void UIEventModeItem::Set(const EventModeItem& newEvent) {
    event = newEvent;
    RunWhileActive(UpdateEverySecond(), Segment::Real);
}

void UIEventModeItem::OnClick() {
    const EventTimeWindow& window = event.GetSpec().Window;
    if (!event.IsUnlock) GetPanel<UIToast>().ShowRefusal(event.GetUnlockRequirementText());
    else if (!window.IsInSeason()) GetPanel<UIToast>().ShowRefusal(window.GetNextEventStartMessage());
    else OpenPanel(event.GetSpec().ScreenPath);
}

Routine UIEventModeItem::UpdateEverySecond() {
    while (true) {
        const EventTimeWindow& window = event.GetSpec().Window;
        ShowTexts();
        ShowNextSeason(window);
        ShowTickets(window);
        ShowCountdown(window);
        co_await Seconds(1);
    }
}

void UIEventModeItem::ShowTexts() {
    const std::string title = Tr(Format("EventMode/event_{0}", int(event.Id)));
    txtTitle->SetText(title);
    txtStripTitle->SetText(title);
    dialogText->SetTerm(description);
    uiLock->SetActive(!event.IsUnlock);
    const bool hidesProtrudingParts = !event.IsUnlock;  // the shade of a locked card would not cover them
    card->GetComponent<Box>()->Mask = hidesProtrudingParts;
    uiUnlock->SetActive(event.IsUnlock);
    txtUnlockRequire->SetText(event.GetUnlockRequirementText());
}

void UIEventModeItem::ShowNextSeason(const EventTimeWindow& window) {
    const bool isReducedToStrip = event.IsUnlock && !window.IsInSeason();
    card->SetActive(!isReducedToStrip);
    strip->SetActive(isReducedToStrip);
    txtNextSeason->Owner().SetActive(!window.IsInSeason());
    for (Text* nextSeason : {txtNextSeason, txtStripNextSeason}) nextSeason->SetText(window.GetNextEventStartMessage());
}

void UIEventModeItem::ShowTickets(const EventTimeWindow& window) {
    const int ticketCount = event.GetSpec().Ticket.GetCount();
    uiNotify->SetActive(event.IsUnlock && window.IsActive() && ticketCount > 0);
    txtPlayTime->Owner().SetActive(window.IsActive());
    txtPlayTime->SetText(Tr("EventMode/daily_playtime") + " " +
                         TextMeshUtility::ChangeColor(std::to_string(ticketCount), HighlightColor));
}

// Shows the time until the battles end. After the last battle, shows how long the shop is still open.
void UIEventModeItem::ShowCountdown(const EventTimeWindow& window) {
    const bool isOnlyShopOpen = !window.IsActive() && window.IsShopOpen();
    std::string countdown = window.FormatCountdown("Ends in", HighlightColor);
    if (isOnlyShopOpen && !countdown.empty()) countdown = Tr("End_Event") + ". " + countdown;
    txtTimeRemaining->Owner().SetActive(!countdown.empty());
    txtTimeRemaining->SetText(countdown);
}
